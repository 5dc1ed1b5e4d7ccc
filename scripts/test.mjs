import { hasWebKit } from './browser.mjs'
import { installBrowser, installPackages, installWebKit, runLocal } from './install.mjs'

/** Runs all checks, the quick ones first. `npm test -- NAME` runs the journeys of that name. */
const journeys = process.argv.slice(2)
const needsWebKit = !journeys.length || journeys.includes('webkit')

installPackages()
installBrowser()
if (needsWebKit) installWebKit()
if (!journeys.length) {
  runLocal('vue-tsc', ['--noEmit'])
  runLocal('eslint', ['.', '--max-warnings', '0'])
  runLocal('vitest', ['run'])
}
runLocal('vite', ['build', '--logLevel', 'warn'])
runLocal('playwright', ['test', ...journeys])
if (needsWebKit && !hasWebKit()) {
  console.warn('注意：无法安装 webkit2gtk-driver 和 xvfb，iPhone 引擎（WebKit）中的测试没有运行。')
}
