import { isOwnPicture } from 'qv-core/rules/ownPictures'
import { ensure } from '../errors'

const UNUSABLE = "This link can't be used."

/** Browsers skip such signs within a scheme. */
const bare = (address: string) => address.replace(/[\s\p{Cc}]/gu, '')

/** An address that people may put into a page: of the web, an uploaded file, or one of our own pictures. */
export function safeUrl(address: string | null | undefined): string | null {
  if (!address) return null
  ensure(/^https?:\/\/\S+$/i.test(address) || /^\/(files|images)\/\S+$/.test(address), UNUSABLE)
  return address
}

/** The address of a picture that everybody sees who meets a person, or reads what is said. */
export function ownPicture<Address extends string | null | undefined>(address: Address): Address {
  ensure(
    !address || isOwnPicture(address),
    'Please upload this picture. Pictures on other sites would let their owners see who looks at them.',
  )
  return address
}

const LINK_NAME = /(url|link|source|website|image|picture|icon|thumb|media|video|document)s?$/i

/** Refuses a link that would run something, wherever in the arguments of a change it stands. */
export function ensureSafeLinks(value: unknown, name = '') {
  if (typeof value === 'string') ensure(!LINK_NAME.test(name) || !/^(javascript:|vbscript:|data:(?!image\/))/i.test(bare(value)), UNUSABLE)
  else if (Array.isArray(value)) for (const each of value) ensureSafeLinks(each, name)
  else if (value instanceof Object) for (const [own, each] of Object.entries(value)) ensureSafeLinks(each, own)
}

const LINK_SCHEMES = /^(https?|ftp|mailto|tel):/i

/** An address that a person typed for others to follow. It may lack its scheme, but has none that runs something. */
export function safeLink(address: string | null | undefined): string | null {
  if (!address) return null
  // A port after a host is no scheme.
  ensure(!/^[a-z][a-z\d+.-]*:(?!\d)/i.test(bare(address)) || LINK_SCHEMES.test(bare(address)), UNUSABLE)
  return address
}
