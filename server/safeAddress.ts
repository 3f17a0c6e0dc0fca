import { demand } from './refusal'

/** An address that people may put into a page: of the web, an uploaded file, or one of our own pictures. */
export function safeAddress(address: string | null | undefined): string | null {
  if (!address) return null
  demand(/^https?:\/\/\S+$/i.test(address) || /^\/(files|images)\/\S+$/.test(address), "This address can't be used.")
  return address
}

const LINK_SCHEMES = /^(https?|ftp|mailto|tel):/i

/** An address that a person typed for others to follow. It may lack its scheme, but has none that runs something. */
export function safeLink(address: string | null | undefined): string | null {
  if (!address) return null
  // Browsers skip such signs within a scheme; a port after a host is no scheme.
  const bare = address.replace(/[\s\p{Cc}]/gu, '')
  demand(!/^[a-z][a-z\d+.-]*:(?!\d)/i.test(bare) || LINK_SCHEMES.test(bare), "This address can't be used.")
  return address
}
