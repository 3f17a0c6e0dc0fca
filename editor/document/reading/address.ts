// A stored mention is a link to this address followed by the person's id.
export const MENTION_ADDRESS = 'qv:userMention:'

const SCHEME = /^([a-z][a-z\d+.-]*):/i
const KNOWN_SCHEMES = new Set(['http', 'https', 'mailto', 'tel'])

// Browsers ignore control characters and blanks at the front of an address, and line ends anywhere in it.
// biome-ignore lint/suspicious/noControlCharactersInRegex: these are what hides a scheme
const cleaned = (address: string) => address.replace(/[\u0000-\u001f\u007f]/g, '').trim()

export function mentionedId(address: string): string | null {
  return address.startsWith(MENTION_ADDRESS) ? address.slice(MENTION_ADDRESS.length) : null
}

/** Whether a link to this address may be stored, drawn and opened. */
export function isSafeAddress(address: string): boolean {
  const scheme = SCHEME.exec(cleaned(address))?.[1]
  return !scheme || KNOWN_SCHEMES.has(scheme.toLowerCase()) || address.startsWith(MENTION_ADDRESS)
}

/** The address that a link leads to on the page, or null when it may lead nowhere. */
export function drawnAddress(address: string): string | null {
  const clean = cleaned(address)
  if (!clean || !isSafeAddress(clean)) return null
  const person = mentionedId(clean)
  if (person !== null) return `/u/${encodeURIComponent(person)}`
  if (clean.startsWith('//')) return `https:${clean}`
  return SCHEME.test(clean) || /^[/#]/.test(clean) ? clean : `https://${clean}`
}
