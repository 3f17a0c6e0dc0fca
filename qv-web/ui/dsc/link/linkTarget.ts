import { isAppPath, matchOwnUrl, toSafeHref } from 'qv-core/config/urls'

/** Where a URL from stored data leads: to a route, out of the client, or nowhere. */
export type LinkTarget = { route: string } | { href: string } | undefined

/** Uploaded files and our own pictures have local paths, but no page shows them. */
const isFile = (path: string) => /^\/(files|images)\//.test(path)

/** A full URL to a page of our sites becomes a route. Their root URLs do so only in a text, and otherwise open the site anew. */
export function linkTarget(url: string | null | undefined, isInText = false): LinkTarget {
  const to = url?.trim()
  if (!to || to.startsWith('#')) return undefined
  if (isAppPath(to)) return isFile(to) ? { href: to } : { route: to }

  const [isOwn, path] = matchOwnUrl(to)
  if (isOwn && (isInText || path !== '/') && !isFile(path)) return { route: path }
  const href = toSafeHref(/:\/\/|^(mailto|tel):/i.test(to) ? to : `https://${to}`.replace(/^https:\/{3,}/, 'https://'))
  return href === undefined ? undefined : { href }
}

/** Whether the typed URL can be opened, or is still empty. Spaces aren't allowed, because browsers treat them differently. */
export function isUsable(typed: string | null | undefined) {
  const url = typed?.trim()
  return !url || (!/\s/.test(url) && linkTarget(url) !== undefined)
}
