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

/** Whether a picture at this address can be stored: one that others can load. */
export const isStorableImage = (address: string) => {
  const scheme = SCHEME.exec(cleaned(address))?.[1].toLowerCase()
  return cleaned(address) !== '' && (!scheme || scheme === 'http' || scheme === 'https')
}

const encode = (character: string) => `%${character.charCodeAt(0).toString(16).padStart(2, '0').toUpperCase()}`

/** An address as it is stored: without blanks, and without a parenthesis that would end the link around it. */
export function storedAddress(address: string): string {
  // biome-ignore lint/suspicious/noControlCharactersInRegex: they end an address
  const encoded = address.trim().replace(/[\u0000-\u0020\u007f]/g, encode)
  let open = 0
  const isBalanced = [...encoded].every((character) => {
    if (character === '(') open++
    if (character === ')') open--
    return open >= 0 && open <= 32
  })
  return isBalanced && !open ? encoded : encoded.replace(/[()]/g, encode)
}
