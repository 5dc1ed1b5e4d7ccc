export function findBrowser(): string | undefined
export function hasWebKit(): boolean
