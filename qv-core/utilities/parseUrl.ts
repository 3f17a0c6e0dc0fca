/** A whole address in its parts; nothing where the text is none. Browsers learned `URL.canParse` late. */
export function parseUrl(address: string, base?: string) {
  try {
    return new URL(address, base)
  } catch {
    return undefined
  }
}
