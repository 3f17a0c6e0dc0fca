/** Parses an absolute URL, or returns undefined. `URL.canParse` is missing in some supported browsers. */
export function parseUrl(url: string, base?: string) {
  try {
    const parsed = new URL(url, base)
    // Chrome allows spaces in the host, and all browsers before an "@". Without this check, "Email ann@example.org" would become a link.
    return /^\w+:\/\/[^/]*%20/.test(parsed.href) ? undefined : parsed
  } catch {
    return undefined
  }
}
