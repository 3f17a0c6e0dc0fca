import { once } from 'qv-core/utilities/once'
import { parseUrl } from 'qv-core/utilities/parseUrl'
import { APP_CONFIG } from './appConfig'

// Addresses come from posts, profiles, mails and the address bar. Whatever becomes a link or a jump goes through here.

const LINK_SCHEMES = ['http:', 'https:', 'mailto:', 'tel:', 'ftp:']

/** Whether this is a path of the client itself: "/g/1?tab=2", but not "//elsewhere". */
export function isAppPath(path: string | null | undefined): path is string {
  if (!path?.startsWith('/') || path.includes('\\')) return false
  const url = parseUrl(path, 'http://here')
  return url?.origin === 'http://here' && !url.pathname.startsWith('//')
}

/** Where to go on after a login, a form or a payment: only paths of the client are followed. */
export const safeReturnTo = <Fallback extends string | undefined>(path: string | null | undefined, fallback: Fallback) =>
  isAppPath(path) ? path : fallback

/** The address as the target of a link, or nothing when following it could run a script. */
export const toSafeHref = (address: string | null | undefined): string | undefined =>
  address && (isAppPath(address) || LINK_SCHEMES.includes(parseUrl(address)?.protocol ?? '')) ? address : undefined

/** Whether the address may open in a window of its own. */
export const isWebAddress = (address: string | null | undefined): address is string =>
  ['http:', 'https:'].includes(parseUrl(address ?? '')?.protocol ?? '')

/** The pages of libraries, which other sites show in a frame. */
export const isFramedPath = (path: string) => /^\/(library|embed)\//.test(path)

/** An address as a value for the background of a style. */
export const cssUrl = (address: string) =>
  `url(${address.replace(/["'()\\\s]/g, (sign) => (sign > '~' ? encodeURIComponent(sign) : `%${sign.charCodeAt(0).toString(16).padStart(2, '0')}`))})`

const withoutWww = (host: string) => host.toLowerCase().replace(/^www\./, '')

/** The hosts of the deployment and of every site that it serves. */
const ownHosts = once(() => {
  const { root_url, domainBranding } = APP_CONFIG.public
  return [root_url, ...Object.values(domainBranding).map((entry) => entry.root_url)].filter(Boolean).map(withoutWww)
})

/** Whether the address leads to one of our own sites, and then the path inside the client. */
export function matchOwnUrl(address: string | null | undefined): [true, string] | [false] {
  if (!address || isAppPath(address)) return [false]
  const url = parseUrl(/^([a-z][a-z\d+.-]*:)?\/\//i.test(address) ? address : `https://${address}`, 'https://here')
  const isOwn = url && /^https?:$/.test(url.protocol) && !url.username && ownHosts().includes(withoutWww(url.host))
  return isOwn ? [true, url.pathname + url.search + url.hash] : [false]
}

/** A text as it was before it became part of an address. */
export function decode(text: string) {
  try {
    return decodeURIComponent(text)
  } catch {
    return text
  }
}

/** The value of a parameter in a query text such as "?a=1&b=2", or null. */
export function getQueryParam(name: string, query: string): string | null {
  for (const pair of query.slice(1).split('&')) {
    const [key, ...value] = pair.split('=')
    if (decode(key) === name) return decode(value.join('='))
  }
  return null
}

const encodeReserved = (value: string) => value.replace(/[&#%+?\s]/g, encodeURIComponent)

/** The address with further parameters; those without a value are left out. A path in them stays readable. */
export function withQuery(address: string, parameters: Record<string, string | null | undefined>) {
  const added = Object.entries(parameters).flatMap(([name, value]) => (value ? [`${name}=${encodeReserved(value)}`] : []))
  return added.length === 0 ? address : `${address}${address.includes('?') ? '&' : '?'}${added.join('&')}`
}

/** The pages on which somebody only wants to come in. */
const AUTH_PAGES = /^\/(login|join|signup|signup-group|add-group|reset|claim|verify-email)(\/|$)/

/** Where somebody is, or wanted to be from the beginning: the place to which an entrance leads him back. */
export const getReturnPath = ({ pathname, search }: { pathname: string; search: string }) =>
  AUTH_PAGES.test(pathname) ? getQueryParam('returnTo', search) : pathname + search

/** A site's address as it stands in the configuration, with or without its scheme, as the target of a link. */
export const externalHref = (address: string | null | undefined) => (address ? address.replace(/^(?!https?:)\/*/, '//') : '')
