import { existsSync } from 'node:fs'
import { delimiter, join } from 'node:path'

// The headless shell comes first because it needs half the processor time.
const names = [
  'chromium-headless-shell',
  'chromium',
  'chromium-browser',
  'google-chrome',
  'google-chrome-stable',
  'chrome',
]

const find = (name) =>
  (process.env.PATH ?? '')
    .split(delimiter)
    .map((folder) => join(folder, name))
    .find(existsSync)

/** The system's Chromium, from the setting CHROMIUM or from PATH. */
export const findBrowser = () => process.env.CHROMIUM || names.map(find).find(Boolean)

/** Whether the engine of iPhones can be driven on a virtual screen. */
export const hasWebKit = () => ['WebKitWebDriver', 'Xvfb'].every(find)
