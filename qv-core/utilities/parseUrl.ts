/** Parses an absolute URL, or returns undefined. `URL.canParse` is missing in some supported browsers. */
export function parseUrl(url: string, base?: string) {
  try {
    return new URL(url, base)
  } catch {
    return undefined
  }
}
