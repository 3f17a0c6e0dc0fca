import type { IncomingMessage } from 'node:http'
import { HttpError, readJson, sendJson } from '../http/body'
import type { Handler } from '../http/handler'
import { IdempotencyCache } from '../http/IdempotencyCache'
import { readHost, settings } from '../settings'
import { isSuspended, type UserRecord, users } from '../store/records'
import { findAccount } from './accounts'
import { knownBrowserOf, rememberBrowser } from './knownBrowser'
import { isCorrectPassword } from './password'
import { confirmLogin, normalizePhone, sendCode, takeLinkedAccount } from './phoneCodes'
import { createToken, endSession, isActiveSession, readSession, type Session } from './session'

type Body = Record<string, unknown>
type LoginAction = (body: Body, session: Session | undefined, request: IncomingMessage) => Promise<object> | object

/** A JSON endpoint that needs no password or code, such as the logout. */
const loginHandler =
  (act: LoginAction): Handler =>
  async (request, response, _url, { session }) =>
    sendJson(request, response, await act(await readJson(request, 10_000), session, request))

/**
 * Remembers the host on which the user has logged in. Links in emails lead there, because on another host the user would have to log in
 * again.
 */
function rememberSite({ _id, site = null }: UserRecord, { headers }: IncomingMessage) {
  const host = readHost(headers.origin ?? '')
  const newSite = settings.hosts.includes(host) ? host : null
  if (newSite !== site) users.update(_id, { site: newSite })
}

/** A login code works only once. If the response was lost, the retry gets the cached result. */
const idempotencyCache = new IdempotencyCache<{ token: string; errors?: undefined }>()

/** An endpoint that verifies credentials. It also remembers the browser, so that wrong passwords from elsewhere can't lock it out. */
const credentialHandler =
  (verify: (body: Body, request: IncomingMessage) => Promise<UserRecord | undefined> | UserRecord | undefined): Handler =>
  async (request, response) => {
    const body = await readJson(request, 10_000)
    const result = await idempotencyCache.run(undefined, request.headers['idempotency-key'], body, async () => {
      const user = await verify(body, request)
      const login = tokenFor(user)
      if (user) {
        rememberBrowser(user, request, response)
        rememberSite(user, request)
      }
      return login
    })
    return sendJson(request, response, result)
  }

const text = (value: unknown) => (typeof value === 'string' ? value : '')

function tokenFor(verified: UserRecord | undefined, renewed?: Session) {
  // Verifying credentials takes a while, and the account may have changed meanwhile.
  const user = users.get(verified?._id)
  if (!user || (renewed && !isActiveSession(renewed))) throw new HttpError(401, 'Please log in again.')
  if (isSuspended(user)) throw new HttpError(403, 'This account has been deactivated.')
  return { token: createToken(user._id, renewed) }
}

export const loginWithPassword = credentialHandler(async ({ email, password, hero }, request) => {
  const user = findAccount(text(email))
  const isCorrect = await isCorrectPassword(text(password), user, text(email), knownBrowserOf(user, request))
  if (!isCorrect) throw new HttpError(401, 'The email address or the password is wrong.')
  // Another adult's session would replace the hero's, and only the hero's guardian could log the hero in again.
  const guardian = users.get(text(hero))?.guardian
  if (guardian && guardian !== user?._id)
    throw new HttpError(403, 'This hero belongs to another guardian or teacher. Only they can unlock the door.')
  return user
})

export const sendLoginCode = loginHandler(({ phone }, _session, request) => {
  const number = normalizePhone(text(phone))
  const user = users.first({ phone: number })
  // The response must not reveal which numbers have an account.
  const isExpected = user !== undefined && !isSuspended(user)
  sendCode(number, { isExpected, isForMember: true, browser: knownBrowserOf(user, request) })
  return { success: true }
})

export const loginWithCode = credentialHandler(({ phone, code, alreadyVerified }, request) => {
  const number = normalizePhone(text(phone))
  if (alreadyVerified === true) return users.get(takeLinkedAccount(number, text(code)))
  const user = users.first({ phone: number })
  confirmLogin(number, text(code), knownBrowserOf(user, request))
  return user
})

/** Renews a token that an earlier version of the client has stored under another name. */
export const migrateLogin = loginHandler(({ oldToken }) => {
  const session = readSession(text(oldToken))
  return tokenFor(users.get(session?.userId), session)
})

export const refreshLogin = loginHandler((_body, session) => tokenFor(users.get(session?.userId), session))

export const endLogin = loginHandler((_body, session) => {
  if (session) endSession(session)
  return {}
})
