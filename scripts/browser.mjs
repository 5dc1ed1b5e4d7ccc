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

/** Edge on Windows and Chrome on macOS, which are not on PATH. */
const places = [
  `${process.env['ProgramFiles(x86)']}/Microsoft/Edge/Application/msedge.exe`,
  '/Applications/Google Chrome.app/Contents/MacOS/Google Chrome',
]

/** The system's Chromium, from the setting CHROMIUM, from PATH or from its usual folder. */
export const findBrowser = () =>
  process.env.CHROMIUM || names.map(find).find(Boolean) || places.find(existsSync)

/** Whether the engine of iPhones can be driven on a virtual screen. */
export const hasWebKit = () => ['WebKitWebDriver', 'Xvfb'].every(find)
