import { APP_CONFIG } from 'qv-core/config/appConfig'

interface AddressOptions {
  /** Host, with or without a scheme. */
  rootUrl?: string
  /** Whether the URL belongs to the API. In a preview deployment, all other URLs stay on the page's own host. */
  server?: boolean
  secure?: boolean
  replaceLocalhost?: boolean
}

const LOCAL = /^http:\/\/(localhost|127\.0\.0\.1)(?=[:/])/

/** Builds server URLs, and reads the token of the legacy client. */
export const UrlHelper = {
  LOGIN_TOKEN_KEY: 'qvbLoginToken',

  /** The token of the legacy client, or null. */
  _storedLoginToken: () => localStorage.getItem(UrlHelper.LOGIN_TOKEN_KEY),

  absoluteUrl(path?: string, { rootUrl, server = false, secure, replaceLocalhost }: AddressOptions = {}): string {
    const origin = globalThis.location?.origin
    let url = !server && origin?.includes('deploy-preview') ? origin : rootUrl
    if (!url) throw new Error('Must pass options.rootUrl or set ROOT_URL in the server environment')
    if (!/^https?:\/\//i.test(url)) url = `http://${url}`
    if (!url.endsWith('/')) url += '/'
    if (path) url += path.replace(/^\/+/, '')
    if (secure && !LOCAL.test(url)) url = url.replace(/^http:/i, 'https:')
    return replaceLocalhost ? url.replace(/^http:\/\/localhost(?=[:/])/, 'http://127.0.0.1') : url
  },
}

/**
 * The URL of an API path. If the API server also served the page, the page's scheme is kept, so that plain HTTP works in a local network.
 */
export function serverUrl(path: string): string {
  const { apiUrl } = APP_CONFIG.public
  const page = globalThis.location
  const isPagesServer = !apiUrl || apiUrl === page?.host
  return isPagesServer
    ? UrlHelper.absoluteUrl(path, { rootUrl: page?.origin, server: true })
    : UrlHelper.absoluteUrl(path, { rootUrl: apiUrl, server: true, secure: true })
}

export const socketUrl = () => serverUrl('graphql').replace(/^http/, 'ws')
