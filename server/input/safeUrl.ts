import { isOwnPicture } from 'qv-core/rules/ownPictures'
import { ensure } from '../errors'

const UNUSABLE = "This link can't be used."

/** Browsers ignore these characters within a scheme. */
const bare = (address: string) => address.replace(/[\s\p{Cc}]/gu, '')

/** A URL that people may embed in a page: of the web, an uploaded file or one of our images. */
export function safeUrl(address: string | null | undefined): string | null {
  if (!address) return null
  ensure(/^https?:\/\/\S+$/i.test(address) || /^\/(files|images)\/\S+$/.test(address), UNUSABLE)
  return address
}

/** A picture on another site would reveal every viewer's IP address to its owner. */
export function ownPicture<Address extends string | null | undefined>(address: Address): Address {
  ensure(
    !address || isOwnPicture(address),
    'Please upload this picture. Pictures on other sites would let their owners see who looks at them.',
  )
  return address
}

const LINK_NAME = /(url|link|source|website|image|picture|icon|thumb|media|video|document)s?$/i

/** Throws if a mutation's arguments contain a link that would run a script. */
export function ensureSafeLinks(value: unknown, name = '') {
  if (typeof value === 'string') ensure(!LINK_NAME.test(name) || !/^(javascript:|vbscript:|data:(?!image\/))/i.test(bare(value)), UNUSABLE)
  else if (Array.isArray(value)) for (const each of value) ensureSafeLinks(each, name)
  else if (value instanceof Object) for (const [own, each] of Object.entries(value)) ensureSafeLinks(each, own)
}

const LINK_SCHEMES = /^(https?|ftp|mailto|tel):/i

/** Returns a link that a person typed, unless its scheme could run a script. The scheme may be missing. */
export function safeLink(address: string | null | undefined): string | null {
  if (!address) return null
  // "example.org:8080" has a port, not a scheme.
  ensure(!/^[a-z][a-z\d+.-]*:(?!\d)/i.test(bare(address)) || LINK_SCHEMES.test(bare(address)), UNUSABLE)
  return address
}
