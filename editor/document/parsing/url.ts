// A mention is stored as a link to this prefix and the user's id.
export const MENTION_URL_PREFIX = 'qv:userMention:'

const SCHEME = /^([a-z][a-z\d+.-]*):/i
const ALLOWED_SCHEMES = new Set(['http', 'https', 'mailto', 'tel'])

// Browsers ignore control characters and spaces at the start of a URL, and line ends anywhere in it.
// biome-ignore lint/suspicious/noControlCharactersInRegex: control characters can hide a scheme
const withoutControlCharacters = (url: string) => url.replace(/[\u0000-\u001f\u007f]/g, '').trim()

export function mentionedId(url: string): string | null {
  return url.startsWith(MENTION_URL_PREFIX) ? url.slice(MENTION_URL_PREFIX.length) : null
}

/** Whether a link to this URL may be stored, rendered and opened. */
export function isSafeUrl(url: string): boolean {
  const scheme = SCHEME.exec(withoutControlCharacters(url))?.[1]
  return !scheme || ALLOWED_SCHEMES.has(scheme.toLowerCase()) || url.startsWith(MENTION_URL_PREFIX)
}

/** The target of a link on a page, or null if the URL isn't allowed. */
export function toHref(url: string): string | null {
  const clean = withoutControlCharacters(url)
  if (!clean || !isSafeUrl(clean)) return null
  const person = mentionedId(clean)
  if (person !== null) return `/u/${encodeURIComponent(person)}`
  if (clean.startsWith('//')) return `https:${clean}`
  return SCHEME.test(clean) || /^[/#]/.test(clean) ? clean : `https://${clean}`
}

/** Whether an image with this URL can be stored. A data URL or a local file can't, because it would be too large or missing for others. */
export const isStorableImage = (url: string) => {
  const scheme = SCHEME.exec(withoutControlCharacters(url))?.[1].toLowerCase()
  return withoutControlCharacters(url) !== '' && (!scheme || scheme === 'http' || scheme === 'https')
}

const encode = (character: string) => `%${character.charCodeAt(0).toString(16).padStart(2, '0').toUpperCase()}`

/** Encodes a URL for storage: spaces, and parentheses that would end the Markdown link. */
export function toStoredUrl(url: string): string {
  // biome-ignore lint/suspicious/noControlCharactersInRegex: control characters end a URL
  const encoded = url.trim().replace(/[\u0000-\u0020\u007f]/g, encode)
  let open = 0
  const isBalanced = [...encoded].every((character) => {
    if (character === '(') open++
    if (character === ')') open--
    return open >= 0 && open <= 32
  })
  return isBalanced && !open ? encoded : encoded.replace(/[()]/g, encode)
}
