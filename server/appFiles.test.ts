import { mkdtempSync, rmSync, utimesSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import Fastify from 'fastify'
import { expect, onTestFinished, test } from 'vitest'
import { serveAppFiles } from './appFiles'

test('a new build is served without a restart', async () => {
  const dist = mkdtempSync(`${tmpdir()}/build-`)
  onTestFinished(() => rmSync(dist, { recursive: true }))
  const page = `${dist}/index.html`
  function build(version: number) {
    writeFileSync(page, `<script id="settings">{}</script><script src="/assets/${version}.js">`)
    utimesSync(page, version, version)
  }
  const app = Fastify()
  build(1)
  serveAppFiles(app, dist, { env: 'pro' })
  expect((await app.inject('/')).body).toContain('/assets/1.js')

  rmSync(page)
  const whileBuilding = await app.inject('/')
  expect(whileBuilding.statusCode).toBe(503)
  expect(whileBuilding.body).toContain('应用正在更新')

  build(2)
  expect((await app.inject('/')).body).toContain(
    '{"env":"pro"}</script><script src="/assets/2.js">',
  )
})
