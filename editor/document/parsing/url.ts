// A stored mention is a link to this address followed by the person's id.
export const MENTION_URL_PREFIX = 'qv:userMention:'

const SCHEME = /^([a-z][a-z\d+.-]*):/i
const ALLOWED_SCHEMES = new Set(['http', 'https', 'mailto', 'tel'])

// Browsers ignore control characters and blanks at the front of an address, and line ends anywhere in it.
// biome-ignore lint/suspicious/noControlCharactersInRegex: these are what hides a scheme
const withoutControlCharacters = (url: string) => url.replace(/[\u0000-\u001f\u007f]/g, '').trim()

export function mentionedId(url: string): string | null {
  return url.startsWith(MENTION_URL_PREFIX) ? url.slice(MENTION_URL_PREFIX.length) : null
}

/** Whether a link to this address may be stored, drawn and opened. */
export function isSafeUrl(url: string): boolean {
  const scheme = SCHEME.exec(withoutControlCharacters(url))?.[1]
  return !scheme || ALLOWED_SCHEMES.has(scheme.toLowerCase()) || url.startsWith(MENTION_URL_PREFIX)
}

/** The address that a link leads to on the page, or null when it may lead nowhere. */
export function toHref(url: string): string | null {
  const clean = withoutControlCharacters(url)
  if (!clean || !isSafeUrl(clean)) return null
  const person = mentionedId(clean)
  if (person !== null) return `/u/${encodeURIComponent(person)}`
  if (clean.startsWith('//')) return `https:${clean}`
  return SCHEME.test(clean) || /^[/#]/.test(clean) ? clean : `https://${clean}`
}

/** Whether a picture at this address can be stored: one that others can load. */
export const isStorableImage = (url: string) => {
  const scheme = SCHEME.exec(withoutControlCharacters(url))?.[1].toLowerCase()
  return withoutControlCharacters(url) !== '' && (!scheme || scheme === 'http' || scheme === 'https')
}

const encode = (character: string) => `%${character.charCodeAt(0).toString(16).padStart(2, '0').toUpperCase()}`

/** An address as it is stored: without blanks, and without a parenthesis that would end the link around it. */
export function toStoredUrl(url: string): string {
  // biome-ignore lint/suspicious/noControlCharactersInRegex: they end an address
  const encoded = url.trim().replace(/[\u0000-\u0020\u007f]/g, encode)
  let open = 0
  const isBalanced = [...encoded].every((character) => {
    if (character === '(') open++
    if (character === ')') open--
    return open >= 0 && open <= 32
  })
  return isBalanced && !open ? encoded : encoded.replace(/[()]/g, encode)
}
