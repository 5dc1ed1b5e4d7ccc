/** What the host put into the page: addresses, keys, and whether the desk plays the phone. */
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
