import { isAppPath, matchOwnUrl, toSafeHref } from 'qv-core/config/urls'
import { EMAIL_REGEX } from 'qv-core/rules/patterns'

/** Where a URL from stored data leads: to a route, out of the client, or nowhere. */
export type LinkTarget = { route: string } | { href: string } | undefined

/** Uploaded files and our own pictures have local paths, but no page shows them. */
const isFile = (path: string) => /^\/(files|images)\//.test(path)

/**
 * Finds where a stored URL leads. A full URL to a page of our own sites becomes a route. The root URL of a site becomes a route only within
 * a text; elsewhere it reloads the client.
 */
export function linkTarget(url: string | null | undefined, isInText = false): LinkTarget {
  // Links copied from emails are often in angle brackets.
  const to = url?.trim().replace(/^<(.*)>$/, '$1')
  if (!to || to.startsWith('#')) return undefined
  if (isAppPath(to)) return isFile(to) ? { href: to } : { route: to }
  // Profile pages such as "videos.example/@green.valley" look like email addresses, too.
  if (EMAIL_REGEX.test(to) && !/[/?]/.test(to)) return { href: `mailto:${to}` }

  const [isOwn, path] = matchOwnUrl(to)
  if (isOwn && (isInText || path !== '/') && !isFile(path)) return { route: path }
  const href = toSafeHref(/^([\w+.-]+:\/\/|mailto:|tel:)/i.test(to) ? to : `https://${to}`.replace(/^https:\/{3,}/, 'https://'))
  return href === undefined ? undefined : { href }
}

/** For URLs that are being typed. Spaces aren't allowed, because browsers treat them differently. */
export function isEmptyOrValidUrl(typed: string | null | undefined) {
  const url = typed?.trim()
  return !url || (!/\s/.test(url) && linkTarget(url) !== undefined)
}
