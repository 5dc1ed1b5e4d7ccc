import { execFileSync } from 'node:child_process'
import { existsSync, readFileSync, writeFileSync } from 'node:fs'
import { findBrowser } from './browser.mjs'

const root = new URL('..', import.meta.url)
const mark = new URL('node_modules/.installed', root)

/** Installs the packages when they are missing or no longer those of the lock file. */
export function installPackages() {
  const lock = readFileSync(new URL('package-lock.json', root), 'utf8')
  if (existsSync(mark) && readFileSync(mark, 'utf8') === lock) return
  console.log('安装依赖包…')
  run('npm', ['ci', '--no-audit', '--no-fund', '--loglevel=error'])
  writeFileSync(mark, lock)
}

/** The journeys need a Chromium and Chinese letters; Debian's packages bring both. */
export function installBrowser() {
  if (findBrowser()) return
  const isRoot = process.getuid?.() === 0
  if (process.platform !== 'linux' || !existsSync('/usr/bin/apt-get')) {
    throw new Error('No Chromium found: install one, or name it in the setting CHROMIUM.')
  }
  console.log('安装 Chromium…')
  const packages = ['chromium', 'fonts-noto-cjk']
  const apt = (...args) => run(isRoot ? 'apt-get' : 'sudo', isRoot ? args : ['apt-get', ...args])
  apt('update', '-qq')
  apt('install', '-y', '-qq', '--no-install-recommends', ...packages)
}

export function run(command, args, env = {}) {
  execFileSync(command, args, {
    cwd: root,
    stdio: 'inherit',
    env: { ...process.env, ...env },
    shell: process.platform === 'win32',
  })
}

/** A command that a package brought. */
export const runLocal = (name, args = [], env = {}) =>
  run('npx', ['--no-install', name, ...args], env)
