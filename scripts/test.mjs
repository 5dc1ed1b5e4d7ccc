import { installBrowser, installPackages, runLocal } from './install.mjs'

/** Runs all checks, the quick ones first. `npm test -- NAME` runs the journeys of that name. */
const journeys = process.argv.slice(2)

installPackages()
installBrowser()
if (!journeys.length) {
  runLocal('vue-tsc', ['--noEmit'])
  runLocal('eslint', ['.', '--max-warnings', '0'])
  runLocal('vitest', ['run'])
}
runLocal('vite', ['build', '--logLevel', 'warn'])
runLocal('playwright', ['test', ...journeys])
