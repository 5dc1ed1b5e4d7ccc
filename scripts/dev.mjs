import { spawn } from 'node:child_process'
import { installPackages } from './install.mjs'

installPackages()

// The page with hot reload, and behind it the host, started anew when its code changes.
const start = (args, env = {}) =>
  spawn('npx', ['--no-install', ...args], {
    cwd: new URL('..', import.meta.url),
    stdio: 'inherit',
    env: { ...process.env, ...env },
  })
const port = process.env.PORT ?? '8080'
const children = [
  start(['tsx', 'watch', 'server/start.ts', '--dev'], { PORT: '8081' }),
  start(['vite', '--port', port, '--host', process.env.HOST ?? '127.0.0.1']),
]
const end = () => children.forEach((child) => child.kill())
for (const child of children) child.on('exit', end)
for (const signal of ['SIGINT', 'SIGTERM']) process.on(signal, end)
