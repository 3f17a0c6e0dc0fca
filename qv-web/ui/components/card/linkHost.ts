import { parseUrl } from 'qv-core/utilities/parseUrl'
import { linkTarget } from '../../dsc/link/linkTarget'

/** The host or email address that a link opens. A user name before the host is included, so that it can't be used to fake another site. */
export function extractLinkHost(link: string | null | undefined): string | undefined {
  const target = link?.startsWith('/') ? undefined : linkTarget(link)
  if (!target) return undefined
  if ('route' in target) return location.hostname
  const { username, hostname, pathname } = parseUrl(target.href) ?? {}
  return username ? `${username}@${hostname}` : hostname || pathname
}
