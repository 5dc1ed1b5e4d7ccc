import { spawn } from 'node:child_process'
import { installPackages, runLocal } from './install.mjs'

installPackages()
if (!process.argv.includes('--no-build')) runLocal('vite', ['build', '--logLevel', 'warn'])

const host = spawn(process.execPath, ['--import', 'tsx', 'server/start.ts'], {
  cwd: new URL('..', import.meta.url),
  stdio: 'inherit',
})
for (const signal of ['SIGINT', 'SIGTERM']) process.on(signal, () => host.kill(signal))
host.on('exit', (code) => process.exit(code ?? 0))
