/** Parses an absolute URL, or returns undefined. `URL.canParse` is missing in some supported browsers. */
export function parseUrl(url: string, base?: string) {
  try {
    const parsed = new URL(url, base)
    // Chrome allows spaces in the host. Without this check, "Link comes by email" would become a link there.
    return parsed.host.includes('%20') ? undefined : parsed
  } catch {
    return undefined
  }
}
