import { spawn } from 'node:child_process'
import { installPackages } from './install.mjs'

installPackages()

// Vite serves the app with hot reload. The host behind it restarts when its code changes.
const port = Number(process.env.PORT) || 8080
const hostPort = String(port + 1)
// Nothing imports a new area yet, so its folder is watched too.
const areas = 'server/standin/areas'
const start = (script, args, env) =>
  spawn(process.execPath, [`node_modules/${script}`, ...args], {
    cwd: new URL('..', import.meta.url),
    stdio: 'inherit',
    env: { ...process.env, ...env },
  })
const children = [
  start(
    'tsx/dist/cli.mjs',
    ['watch', '--clear-screen=false', '--include', areas, 'server/start.ts', '--dev', String(port)],
    {
      PORT: hostPort,
      HOST: '127.0.0.1',
    },
  ),
  start(
    'vite/bin/vite.js',
    ['--port', String(port), '--strictPort', '--host', process.env.HOST || '127.0.0.1'],
    { HOST_ADDRESS: `http://127.0.0.1:${hostPort}` },
  ),
]
const end = () => children.forEach((child) => child.kill())
for (const child of children) child.on('exit', end)
process.on('SIGTERM', end)
// The terminal sends Ctrl-C to the children too, and they complain about a second signal.
process.on('SIGINT', () => setTimeout(end, 1000))
