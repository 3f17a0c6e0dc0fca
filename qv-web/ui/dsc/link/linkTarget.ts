import { isAppPath, matchOwnUrl, toSafeHref } from 'qv-core/config/urls'

/** Where an address from data leads: to a route of the client, out of it, or nowhere. */
export type LinkTarget = { route: string } | { href: string } | undefined

/** Uploaded files and our own pictures lie beside the routes, but no page shows them. */
const isFile = (path: string) => /^\/(files|images)\//.test(path)

/** The bare address of one of our sites is that site's, unless a text is read here: there it means home. */
export function linkTarget(url: string | null | undefined, isInText = false): LinkTarget {
  const to = url?.trim()
  if (!to || to.startsWith('#')) return undefined
  if (isAppPath(to)) return isFile(to) ? { href: to } : { route: to }

  const [isOwn, path] = matchOwnUrl(to)
  if (isOwn && (isInText || path !== '/') && !isFile(path)) return { route: path }
  const href = toSafeHref(/:\/\/|^(mailto|tel):/i.test(to) ? to : `https://${to}`.replace(/^https:\/{3,}/, 'https://'))
  return href === undefined ? undefined : { href }
}

/** Whether a link can lead to the address, or there is none yet. Browsers differ in what they make of spaces. */
export function isUsable(typed: string | null | undefined) {
  const url = typed?.trim()
  return !url || (!/\s/.test(url) && linkTarget(url) !== undefined)
}
