import type { IncomingMessage } from 'node:http'
import { HttpError, readJson, sendJson } from '../http/exchange'
import { FirstAnswers } from '../http/firstAnswers'
import type { Handler } from '../http/handler'
import { isShut, type UserRecord, users } from '../records'
import { createToken, endSession, isOpen, readSession, type Session } from '../session'
import { readHost, settings } from '../settings'
import { findLogin } from './accounts'
import { browserKnownTo, rememberBrowser } from './knownBrowser'
import { knowsPassword } from './password'
import { confirmPhone, forgetPhone, phoneNumber, sendCode, takeBoundAccount } from './phoneCodes'

type Body = Record<string, unknown>
type Answer = (body: Body, session: Session | undefined, request: IncomingMessage) => Promise<object> | object

/** A login call: JSON in, and out either the token or the reason for the screen. */
const loginCall =
  (answer: Answer): Handler =>
  async (request, response, _url, { session }) =>
    sendJson(request, response, await answer(await readJson(request, 10_000), session, request))

/** He is logged in on one of our hosts, and on the others a link leads him to a login. */
function noteSite({ _id, site = null }: UserRecord, { headers }: IncomingMessage) {
  const host = readHost(headers.origin ?? '')
  const own = settings.hosts.includes(host) ? host : null
  if (own !== site) users.update(_id, { site: own })
}

/** A code works once, and the login that it has brought may have got lost on its way. */
const firstAnswers = new FirstAnswers<{ token: string; errors?: undefined }>()

/** The same where somebody proves that an account is his: the browser is known to it from then on. */
const proofCall =
  (prove: (body: Body, request: IncomingMessage) => Promise<UserRecord | undefined> | UserRecord | undefined): Handler =>
  async (request, response) => {
    const body = await readJson(request, 10_000)
    const answer = await firstAnswers.find(undefined, request.headers['idempotency-key'], body, async () => {
      const user = await prove(body, request)
      const login = tokenFor(user)
      if (user) {
        rememberBrowser(user, request, response)
        noteSite(user, request)
      }
      return login
    })
    return sendJson(request, response, answer)
  }

const text = (value: unknown) => (typeof value === 'string' ? value : '')

function tokenFor(proven: UserRecord | undefined, renewed?: Session) {
  // To prove it takes a while, and a question may be left unfinished: what counts is how the account is by now.
  const user = users.get(proven?._id)
  if (!user || (renewed && !isOpen(renewed))) throw new HttpError(401, 'Please log in again.')
  if (isShut(user)) throw new HttpError(403, 'This account has been closed.')
  return { token: createToken(user._id, renewed) }
}

export const loginWithPassword = proofCall(async ({ email, password }, request) => {
  const user = findLogin(text(email))
  const isRight = await knowsPassword(text(password), user, text(email), browserKnownTo(user, request))
  if (!isRight) throw new HttpError(401, 'The email address or the password is wrong.')
  return user
})

export const sendLoginCode = loginCall(({ phone }, _session, request) => {
  const number = phoneNumber(text(phone))
  const user = users.first({ phone: number })
  // Which numbers have an account is told to nobody who only asks.
  sendCode(number, { isExpected: user !== undefined && !isShut(user), browser: browserKnownTo(user, request) })
  return { success: true }
})

export const loginWithCode = proofCall(({ phone, code, alreadyVerified }, request) => {
  const number = phoneNumber(text(phone))
  if (alreadyVerified === true) return users.get(takeBoundAccount(number, text(code)))
  const user = users.first({ phone: number })
  confirmPhone(number, text(code), browserKnownTo(user, request))
  forgetPhone(number)
  return user
})

/** An earlier client kept the same kind of token under another name. */
export const migrateLogin = loginCall(({ oldToken }) => {
  const session = readSession(text(oldToken))
  return tokenFor(users.get(session?.userId), session)
})

export const refreshLogin = loginCall((_body, session) => tokenFor(users.get(session?.userId), session))

export const endLogin = loginCall((_body, session) => {
  if (session) endSession(session)
  return {}
})
