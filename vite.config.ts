import { readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { relative, resolve } from 'node:path'
import { fileURLToPath } from 'node:url'
import { promisify } from 'node:util'
import { brotliCompress, constants, gzip } from 'node:zlib'
import vue from '@vitejs/plugin-vue'
import type { Plugin } from 'vite'
import { defineConfig } from 'vitest/config'

const host = process.env['HOST_ADDRESS'] ?? 'http://127.0.0.1:8081'
const served = [
  '/prod-api',
  '/oil-server',
  '/weighing-server',
  '/map-server',
  '/web-apps',
  '/file-server',
  '/desk',
  '/manifest.webmanifest',
]

/** In development, writes the host's settings into the page, as the host does for a build. */
function settings(): Plugin {
  return {
    name: 'settings',
    apply: 'serve',
    async transformIndexHtml(html) {
      for (let tries = 0; ; tries++) {
        try {
          const json = await (await fetch(`${host}/settings.json`)).text()
          return html.replace(/(id="settings">)\s*\{\}/, (_, open: string) => open + json)
        } catch (error) {
          // The host may still be starting.
          if (tries > 40) throw error
          await new Promise((resolve) => setTimeout(resolve, 250))
        }
      }
    },
  }
}

/** Vite serves the desk's pages and code; its HTTP calls go to the host. */
function deskFile(url = ''): string | undefined {
  const [path, query] = url.split('?')
  if (path === '/desk') return `/desk/index.html?${query ?? ''}`
  if (path === '/desk/gallery') return '/desk/gallery.html'
  return /\.(ts|vue|css)$/.test(path ?? '') ? url : undefined
}

/** Tells Chromium to compile the main chunks while they download, not at each first call. */
function compileHints(): Plugin {
  return {
    name: 'compile-hints',
    generateBundle: {
      // The hint must be the first line, so it is added after Vite's own preamble.
      order: 'post',
      handler(_options, bundle) {
        for (const chunk of Object.values(bundle)) {
          if (chunk.type !== 'chunk' || !/^(app|shelf|fields|map)$/.test(chunk.name)) continue
          chunk.code = `//# allFunctionsCalledOnLoad\n${chunk.code}`
        }
      },
    },
  }
}

/** A look-behind, even in a package, keeps iOS before 16.4 from reading the whole chunk. */
function refuseLookBehind(): Plugin {
  return {
    name: 'refuse-look-behind',
    renderChunk(code, { fileName }) {
      const found = /.{0,60}\(\?<[=!].{0,60}/.exec(code)
      if (found) this.error(`${fileName} has a look-behind, which iOS 16.0 lacks: ${found[0]}`)
    },
  }
}

const threeDays = 3 * 86_400_000
const fileLog = 'dist/.vite/files.json'

/** Returns the files of earlier builds, with the time of the first build that no longer had them. */
function loggedFiles(): Record<string, number> {
  try {
    return JSON.parse(readFileSync(fileLog, 'utf8'))
  } catch {
    return {}
  }
}

/** Phones go on with the build that they opened, so its files stay for three days after the next. */
function dropOldBuilds(): Plugin {
  return {
    name: 'drop-old-builds',
    apply: 'build',
    writeBundle(_options, bundle) {
      const now = Date.now()
      const earlier = loggedFiles()
      const log: typeof earlier = {}
      for (const folder of ['assets', 'desk/assets']) {
        for (const name of readdirSync(`dist/${folder}`)) {
          const file = `${folder}/${name}`
          if (file.replace(/\.(br|gz)$/, '') in bundle) continue
          const unusedSince = earlier[file] ?? now
          if (unusedSince < now - threeDays) rmSync(`dist/${file}`)
          else log[file] = unusedSince
        }
      }
      writeFileSync(fileLog, JSON.stringify(log))
    },
  }
}

/**
 * Writes Brotli and gzip copies, which the host serves as they are. Small files get them too, or it
 * would serve those of an earlier, larger version.
 */
function compressed(): Plugin {
  return {
    name: 'compressed',
    apply: 'build',
    async writeBundle(_options, bundle) {
      const copied = readdirSync('public', { recursive: true, encoding: 'utf8' })
      const files = [...Object.keys(bundle), ...copied].filter((file) =>
        /\.(js|css|svg|wasm)$/.test(file),
      )
      await Promise.all(
        files.map(async (file) => {
          const path = `dist/${file}`
          const data = readFileSync(path)
          // The best compression takes seconds for a large chunk, and gains little there.
          const quality = data.length > 200_000 ? 8 : 11
          const params = { [constants.BROTLI_PARAM_QUALITY]: quality }
          writeFileSync(`${path}.br`, await promisify(brotliCompress)(data, { params }))
          writeFileSync(`${path}.gz`, await promisify(gzip)(data))
        }),
      )
    },
  }
}

/** Shared code that only some pages need. It is kept out of the shelf, which every page waits for. */
const topics = {
  fields:
    /common\/(fields|pictures|waste)\/|list\/(AreaFilter|dropdownFilter)|useUploads|node_modules\/@?vant\//,
  places: /mapApi|getLocation|runtime\/coordinates|map\/(choosePlace|usePlacePick)/,
  maps: /common\/map\/|runtime\/(track|frames)/,
  devices: /common\/device\/|utils\/ble\/|runtime\/(bluetooth|codeReader|CameraView)/,
  decisions: /common\/decision\/|runtime\/handwriting/,
  tables: /common\/table\//,
}
const shared = /src\/(api|components\/common|composables|runtime|utils)\//

function sharedChunkOf(id: string): string | undefined {
  const path = id.replaceAll('\\', '/')
  const topic = Object.entries(topics).find(([, pattern]) => pattern.test(path))
  return topic?.[0] ?? (shared.test(path) ? 'shelf' : undefined)
}

/** The desk's and the gallery's code gets its own folder, which only the stand-in serves. */
const deskCode = /^(desk\/|src\/runtime\/desk(Phone|Radio)\.)/
const root = fileURLToPath(new URL('.', import.meta.url))

function folderFor(sources: readonly string[]): string {
  const isDesk = (file: string) =>
    deskCode.test(relative(root, resolve(root, file)).replaceAll('\\', '/'))
  return sources.some(isDesk) ? 'desk/assets' : 'assets'
}

const scriptName = ({ moduleIds }: { moduleIds: string[] }) =>
  `${folderFor(moduleIds)}/[name]-[hash].js`

/** Newer versions of Node have a storage of their own, which hides that of a tested page. */
const withoutOwnStorage = ['--no-experimental-webstorage'].filter((flag) =>
  process.allowedNodeEnvironmentFlags.has(flag),
)

export default defineConfig({
  plugins: [
    // Importing a picture by its absolute address fails in unit tests on Windows.
    vue({ template: { transformAssetUrls: { includeAbsolute: false } } }),
    settings(),
    compileHints(),
    refuseLookBehind(),
    dropOldBuilds(),
    compressed(),
  ],
  define: { __VUE_OPTIONS_API__: 'false' },
  resolve: { alias: { '@': fileURLToPath(new URL('src', import.meta.url)) } },
  build: {
    // The oldest browsers that the README names.
    target: ['ios16', 'chrome110'],
    manifest: true,
    emptyOutDir: false,
    modulePreload: { polyfill: false },
    chunkSizeWarningLimit: 1200,
    rolldownOptions: {
      input: ['index.html', 'desk/index.html', 'desk/gallery.html'],
      checks: {
        // The globally registered components are also imported statically.
        ineffectiveDynamicImport: false,
        // A slow build would print a table of times, also to those who only start the app.
        bundlerTimings: false,
      },
      output: {
        entryFileNames: scriptName,
        chunkFileNames: scriptName,
        assetFileNames: ({ originalFileNames }) =>
          `${folderFor(originalFileNames)}/[name]-[hash][extname]`,
        codeSplitting: {
          groups: [
            // Everything needed before the log-in comes in one chunk,
            { name: 'app', test: /src[\\/](app|screens)\.ts/ },
            // then code that four or more pages share. The rest comes with its page.
            ...['shelf', ...Object.keys(topics)].map((name) => ({
              name,
              test: (id: string) => sharedChunkOf(id) === name,
              minShareCount: 4,
            })),
          ],
        },
      },
    },
  },
  server: {
    proxy: Object.fromEntries(
      served.map((path) => [
        path,
        { target: host, xfwd: true, bypass: (request) => deskFile(request.url) },
      ]),
    ),
  },
  test: {
    environment: 'happy-dom',
    include: ['src/**/*.test.ts', 'server/**/*.test.ts'],
    setupFiles: ['tests/setup.ts'],
    // Node 20's background compiler can deadlock with its garbage collector, which hangs the run.
    execArgv: ['--no-concurrent-recompilation', ...withoutOwnStorage],
    // Seeding the stand-in takes seconds on a busy machine.
    testTimeout: 30_000,
    hookTimeout: 60_000,
  },
})
