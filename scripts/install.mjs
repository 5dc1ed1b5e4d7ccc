import { spawnSync } from 'node:child_process'
import { existsSync, readFileSync } from 'node:fs'
import { findBrowser, hasWebKit } from './browser.mjs'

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

/** Installs Debian packages; returns false where that is not possible. */
function installDebian(...names) {
  if (process.platform !== 'linux' || !existsSync('/usr/bin/apt-get')) return false
  const [command, ...asUser] = process.getuid() === 0 ? ['apt-get'] : ['sudo', 'apt-get']
  const apt = (...args) =>
    spawnSync(command, [...asUser, ...args], {
      stdio: 'inherit',
      env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' },
    }).status === 0
  return apt('update', '-qq') && apt('install', '-y', '-qq', '--no-install-recommends', ...names)
}

/** The journeys need Chromium and Chinese fonts. */
export function installBrowser() {
  if (findBrowser()) return
  console.log('安装 Chromium…')
  if (installDebian('chromium-headless-shell', 'fonts-noto-cjk')) return
  console.error('没有找到 Chromium：请安装，或用环境变量 CHROMIUM 指明它的位置。')
  process.exit(1)
}

/** Some journeys run in the engine of iPhones. Without it they are skipped. */
export function installWebKit() {
  if (hasWebKit()) return
  console.log('安装 WebKit…')
  installDebian('webkit2gtk-driver', 'xvfb')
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
