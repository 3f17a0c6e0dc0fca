import { once } from 'qv-core/utilities/once'
import { parseUrl } from 'qv-core/utilities/parseUrl'
import { APP_CONFIG } from './appConfig'

// URLs in posts, profiles, emails and query parameters are untrusted. Every link and redirect must be checked by a function of this file.

const LINK_SCHEMES = ['http:', 'https:', 'mailto:', 'tel:', 'ftp:']

/** Whether this is a path within the client, such as "/g/1?tab=2", but not "//elsewhere". */
export function isAppPath(path: string | null | undefined): path is string {
  if (!path?.startsWith('/') || path.includes('\\')) return false
  const url = parseUrl(path, 'http://here')
  return url?.origin === 'http://here' && !url.pathname.startsWith('//')
}

/** Where to continue after a login, form or payment. Only paths within the client are allowed. */
export const safeReturnTo = <Fallback extends string | undefined>(path: string | null | undefined, fallback: Fallback) =>
  isAppPath(path) ? path : fallback

/** The URL as a link target, or undefined if its scheme isn't allowed: a "javascript:" URL would run a script. */
export const toSafeHref = (url: string | null | undefined): string | undefined =>
  url && (isAppPath(url) || LINK_SCHEMES.includes(parseUrl(url)?.protocol ?? '')) ? url : undefined

/** Whether the URL can be opened in a new window. */
export const isWebUrl = (url: string | null | undefined): url is string => ['http:', 'https:'].includes(parseUrl(url ?? '')?.protocol ?? '')

/** Library pages, which other sites embed in an iframe. */
export const isFramedPath = (path: string) => /^\/(library|embed)\//.test(path)

/** Escapes a URL for use in a CSS value. */
export const cssUrl = (url: string) =>
  `url(${url.replace(/["'()\\\s]/g, (character) => (character > '~' ? encodeURIComponent(character) : `%${character.charCodeAt(0).toString(16).padStart(2, '0')}`))})`

const withoutWww = (host: string) => host.toLowerCase().replace(/^www\./, '')

/** The hosts of the deployment and all its sites. */
const ownHosts = once(() => {
  const { root_url, domainBranding } = APP_CONFIG.public
  return [root_url, ...Object.values(domainBranding).map((entry) => entry.root_url)].filter(Boolean).map(withoutWww)
})

/** Whether a URL leads to one of the deployment's own sites, and if so, its path within the client. */
export function matchOwnUrl(text: string | null | undefined): [true, string] | [false] {
  if (!text || isAppPath(text)) return [false]
  const url = parseUrl(/^([a-z][a-z\d+.-]*:)?\/\//i.test(text) ? text : `https://${text}`, 'https://here')
  const isOwn = url && /^https?:$/.test(url.protocol) && !url.username && ownHosts().includes(withoutWww(url.host))
  return isOwn ? [true, url.pathname + url.search + url.hash] : [false]
}

/** Like `decodeURIComponent`, but returns invalid input unchanged. */
export function decode(text: string) {
  try {
    return decodeURIComponent(text)
  } catch {
    return text
  }
}

/** The value of a parameter in a query string such as "?a=1&b=2", or null. */
export function getQueryParam(name: string, query: string): string | null {
  for (const pair of query.slice(1).split('&')) {
    const [key, ...value] = pair.split('=')
    if (decode(key) === name) return decode(value.join('='))
  }
  return null
}

const encodeReserved = (value: string) => value.replace(/[&#%+?\s]/g, encodeURIComponent)

/** Adds query parameters to a URL, except those without a value. Slashes in values aren't escaped, so that paths stay readable. */
export function withQuery(url: string, parameters: Record<string, string | null | undefined>) {
  const added = Object.entries(parameters).flatMap(([name, value]) => (value ? [`${name}=${encodeReserved(value)}`] : []))
  return added.length === 0 ? url : `${url}${url.includes('?') ? '&' : '?'}${added.join('&')}`
}

/** Pages for logging in, signing up or joining, to which nobody should return afterwards. */
const AUTH_PAGES = /^\/(login|join|signup|signup-group|add-group|reset|claim|verify-email)(\/|$)/

/**
 * The path to return to after a login: the current page or, on a login page, the one that led there. People who log in on the page of an
 * emailed invitation return to it to accept the invitation.
 */
export const getReturnPath = ({ pathname, search }: { pathname: string; search: string }) =>
  AUTH_PAGES.test(pathname) && !getQueryParam('invitation', search) ? getQueryParam('returnTo', search) : pathname + search

/** The URL of a site as a link target, whether or not it is configured with a scheme. */
export const externalHref = (url: string | null | undefined) => (url ? url.replace(/^(?!https?:)\/*/, '//') : '')
