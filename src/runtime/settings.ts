/**
 * Settings that the host injects into the page: URLs, keys, and whether the desk simulates the
 * phone.
 */
export type InstalledSettings = Record<string, unknown>

export function installedSettings(): InstalledSettings {
  const text = document.getElementById('settings')?.textContent ?? ''
  try {
    return JSON.parse(text) as InstalledSettings
  } catch {
    return {}
  }
}

export const appOrigin = () => window.location.origin

export const originAtPort = (port: number) =>
  `${window.location.protocol}//${window.location.hostname}:${port}`
