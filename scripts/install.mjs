import { spawnSync } from 'node:child_process'
import { existsSync, readFileSync } from 'node:fs'
import { findBrowser } from './browser.mjs'

const root = new URL('..', import.meta.url)

function packagesOf(file) {
  try {
    return JSON.parse(readFileSync(new URL(file, root), 'utf8')).packages
  } catch {
    return {}
  }
}

/** Installs the packages when they are missing or differ from the lock file. */
export function installPackages() {
  const installed = packagesOf('node_modules/.package-lock.json')
  const isThere = ([path, { version, optional }]) =>
    !path || optional || installed[path]?.version === version
  if (Object.entries(packagesOf('package-lock.json')).every(isThere)) return
  console.log('安装依赖包…')
  run('npm', ['ci', '--no-audit', '--no-fund', '--loglevel=error'])
}

/** The journeys need Chromium and Chinese fonts; both come from Debian packages. */
export function installBrowser() {
  if (findBrowser()) return
  if (process.platform !== 'linux' || !existsSync('/usr/bin/apt-get')) {
    console.error('没有找到 Chromium：请安装，或用环境变量 CHROMIUM 指明它的位置。')
    process.exit(1)
  }
  console.log('安装 Chromium…')
  const asRoot = process.getuid() === 0 ? [] : ['sudo']
  const apt = (...args) => {
    const [command, ...rest] = [...asRoot, 'apt-get', ...args]
    run(command, rest, { DEBIAN_FRONTEND: 'noninteractive' })
  }
  apt('update', '-qq')
  apt(
    'install',
    '-y',
    '-qq',
    '--no-install-recommends',
    'chromium-headless-shell',
    'fonts-noto-cjk',
  )
}

/** Runs a command to completion and exits if it fails. */
export function run(command, args, env = {}) {
  const { status, error } = spawnSync(command, args, {
    cwd: root,
    stdio: 'inherit',
    env: { ...process.env, ...env },
    shell: process.platform === 'win32',
  })
  if (error) console.error(error.message)
  if (status !== 0) process.exit(status || 1)
}

/** Runs a binary from an installed package. */
export const runLocal = (name, args = [], env = {}) =>
  run('npx', ['--no-install', name, ...args], env)
