import { spawn } from 'node:child_process'
import { installPackages, runLocal } from './install.mjs'

installPackages()
if (!process.argv.includes('--no-build')) runLocal('vite', ['build', '--logLevel', 'warn'])

const host = spawn(process.execPath, ['--import', 'tsx', 'server/start.ts'], {
  cwd: new URL('..', import.meta.url),
  stdio: 'inherit',
})
let isStopping = false
for (const signal of ['SIGINT', 'SIGTERM']) {
  process.on(signal, () => {
    isStopping = true
    host.kill(signal)
  })
}
// A host that was killed has no code. A supervisor restarts only what failed.
host.on('exit', (code) => process.exit(code ?? (isStopping ? 0 : 1)))
