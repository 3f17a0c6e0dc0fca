import { parseUrl } from 'qv-core/utilities/parseUrl'

/** The host or email address that a link opens. A user name before the host is included, so that it can't be used to fake another site. */
export function extractLinkHost(link: string | null | undefined): string | undefined {
  if (!link || link.startsWith('/')) return undefined
  const { username, hostname, pathname } = parseUrl(/^(https?:\/\/|mailto:)/i.test(link) ? link : `https://${link}`) ?? {}
  return username ? `${username}@${hostname}` : hostname || pathname
}
