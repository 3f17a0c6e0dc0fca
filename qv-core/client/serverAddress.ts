import { APP_CONFIG } from 'qv-core/config/appConfig'

interface AddressOptions {
  /** Host with or without scheme. */
  rootUrl?: string
  /** The address of the server, which has no preview of its own. */
  server?: boolean
  secure?: boolean
  replaceLocalhost?: boolean
}

const LOCAL = /^http:\/\/(localhost|127\.0\.0\.1)(?=[:/])/

/** Addresses of the server, and what an earlier generation of the client left behind. */
export const UrlHelper = {
  LOGIN_TOKEN_KEY: 'qvbLoginToken',

  /** The login token of the earlier generation, or null. */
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

/** Where the server answers. When it also gave the page, it speaks as the page does, on an unencrypted network too. */
export function serverUrl(path: string): string {
  const { apiUrl } = APP_CONFIG.public
  const page = globalThis.location
  const isPagesServer = !apiUrl || apiUrl === page?.host
  return isPagesServer
    ? UrlHelper.absoluteUrl(path, { rootUrl: page?.origin, server: true })
    : UrlHelper.absoluteUrl(path, { rootUrl: apiUrl, server: true, secure: true })
}

export const socketUrl = () => serverUrl('graphql').replace(/^http/, 'ws')
