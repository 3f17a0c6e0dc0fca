import { createHmac } from 'node:crypto'
import type { IncomingMessage, ServerResponse } from 'node:http'
import { settings } from '../settings'
import { newId } from '../store/collection'
import type { UserRecord } from '../store/records'
import { isSame, secret } from './session'

// Wrong passwords must not lock out a user whose browser has logged in before, even if they come from the same IP address. An HttpOnly
// cookie identifies such a browser by a random id, with a signature for each account.

const COOKIE = 'known'
const MAX_ACCOUNTS = 20
const YEAR = 365 * 24 * 60 * 60

function readCookie({ headers }: IncomingMessage): [browser: string | undefined, ...signatures: string[]] {
  const [, browser, signatures = ''] = new RegExp(`(?:^|; )${COOKIE}=(\\w+)\\.([\\w.-]*)`).exec(headers.cookie ?? '') ?? []
  return [browser, ...signatures.split('.').filter(Boolean)]
}

const signatureFor = (browser: string, { _id }: UserRecord) =>
  createHmac('sha256', secret('browsers')).update(`${browser} ${_id}`).digest('base64url')

/** The id of the browser, if the account was logged in from it before. */
export function knownBrowserOf(user: UserRecord | undefined, request: IncomingMessage): string | undefined {
  const [browser, ...signatures] = readCookie(request)
  return browser && user && signatures.some((each) => isSame(each, signatureFor(browser, user))) ? browser : undefined
}

export function rememberBrowser(user: UserRecord, request: IncomingMessage, response: ServerResponse) {
  const [browser = newId(), ...signatures] = readCookie(request)
  const newSignature = signatureFor(browser, user)
  const kept = [newSignature, ...signatures.filter((each) => each !== newSignature)].slice(0, MAX_ACCOUNTS)
  const secureFlag = settings.rootUrl.startsWith('https:') ? '; Secure' : ''
  response.setHeader(
    'Set-Cookie',
    `${COOKIE}=${browser}.${kept.join('.')}; Path=/api/login; Max-Age=${YEAR}; HttpOnly; SameSite=Strict${secureFlag}`,
  )
}
