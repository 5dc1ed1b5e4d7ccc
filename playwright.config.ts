import { defineConfig } from '@playwright/test'
import { findBrowser } from './scripts/browser.mjs'

// The browser, the test workers and the stand-ins that they start must agree on what day it is.
const timezoneId = 'Asia/Shanghai'
process.env['TZ'] = timezoneId

export default defineConfig({
  testDir: 'tests/journeys',
  outputDir: 'test-results/journeys',
  fullyParallel: true,
  workers: Number(process.env['WORKERS']) || '75%',
  timeout: 45000,
  expect: { timeout: 8000 },
  reporter: [['list']],
  use: {
    viewport: { width: 390, height: 844 },
    hasTouch: true,
    isMobile: true,
    locale: 'zh-CN',
    timezoneId,
    actionTimeout: 10000,
    screenshot: 'only-on-failure',
    launchOptions: { executablePath: findBrowser() },
  },
})
