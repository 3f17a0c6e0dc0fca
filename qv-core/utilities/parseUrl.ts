/** Parses an absolute URL, or returns undefined. `URL.canParse` is missing in some supported browsers. */
export function parseUrl(address: string, base?: string) {
  try {
    return new URL(address, base)
  } catch {
    return undefined
  }
}
