import { readdirSync, readFileSync } from 'node:fs'
import { expect, test } from 'vitest'
import { pageFile } from './pageFiles'
import { routeTable } from './routes'

const routes: string[] = routeTable.map(({ path }) => path)

const filesIn = (folder: string) =>
  readdirSync(folder, { recursive: true, encoding: 'utf8' })
    .filter((name) => /(?<!\.test)\.(ts|vue)$/.test(name))
    .map((name) => `${folder}/${name.replaceAll('\\', '/')}`)

/** Returns the page paths in a source text, those built on a folder constant included. */
function pathsIn(source: string): string[] {
  const constants = source.matchAll(/const (\w+) =\s*'(\/pages\/[^']*)'/g)
  let text = source
  for (const [, name, folder] of constants) text = text.replaceAll(`\${${name}}`, folder!)
  return text.match(/(?<=['"`])\/(pages|components)\/[\w/]+/g) ?? []
}

test('every route has its page, and every page file its route', () => {
  expect(routes.filter((path) => !pageFile(path))).toEqual([])
  const pages = filesIn('src/pages').map((file) => file.slice('src'.length, -'.vue'.length))
  expect(pages.filter((path) => !routes.includes(path))).toEqual([])
})

test('every page path in the app and the stand-in is a route or a folder of routes', () => {
  const used = [...filesIn('src'), ...filesIn('server/standin')].flatMap((file) =>
    pathsIn(readFileSync(file, 'utf8')).map((path) => ({ file, path })),
  )
  const isKnown = (path: string) =>
    routes.some((route) => route === path || route.startsWith(path.replace(/\/?$/, '/')))
  expect(used).not.toEqual([])
  expect(used.filter(({ path }) => !isKnown(path))).toEqual([])
})
