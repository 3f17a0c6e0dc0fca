import { isOwnPicture } from 'qv-core/rules/ownPictures'
import { ensure } from '../errors'

const UNSAFE_LINK = "This link can't be used."

/** Browsers ignore these characters within a scheme. */
const withoutWhitespace = (url: string) => url.replace(/[\s\p{Cc}]/gu, '')

/** Returns the URL if users may embed it in a page: a web address, an uploaded file or one of our images. Throws for any other URL. */
export function safeUrl(url: string | null | undefined): string | null {
  if (!url) return null
  ensure(/^https?:\/\/\S+$/i.test(url) || /^\/(files|images)\/\S+$/.test(url), UNSAFE_LINK)
  return url
}

/** Requires an uploaded picture. One on another site would reveal every viewer's IP address to the owner of that site. */
export function ownPicture<Address extends string | null | undefined>(url: Address): Address {
  ensure(!url || isOwnPicture(url), 'Please upload this picture. Pictures on other sites would let their owners see who looks at them.')
  return url
}

const LINK_NAME = /(url|link|source|website|image|picture|icon|thumb|media|video|document)s?$/i

/** Throws if a mutation's arguments contain a link that would run a script. */
export function ensureSafeLinks(value: unknown, name = '') {
  if (typeof value === 'string')
    ensure(!LINK_NAME.test(name) || !/^(javascript:|vbscript:|data:(?!image\/))/i.test(withoutWhitespace(value)), UNSAFE_LINK)
  else if (Array.isArray(value)) for (const each of value) ensureSafeLinks(each, name)
  else if (value instanceof Object) for (const [key, each] of Object.entries(value)) ensureSafeLinks(each, key)
}

const LINK_SCHEMES = /^(https?|ftp|mailto|tel):/i

/** Returns a link that a person typed, with or without a scheme. Throws if the scheme isn't allowed, since it could run a script. */
export function safeLink(url: string | null | undefined): string | null {
  if (!url) return null
  // "example.org:8080" has a port, not a scheme.
  ensure(!/^[a-z][a-z\d+.-]*:(?!\d)/i.test(withoutWhitespace(url)) || LINK_SCHEMES.test(withoutWhitespace(url)), UNSAFE_LINK)
  return url
}
