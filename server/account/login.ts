import { HttpError, readJson, sendJson } from '../http/exchange'
import type { Handler } from '../http/server'
import { isShut, type UserRecord, users } from '../records'
import { createToken, endSession, readSession, type Session } from '../session'
import { findLogin } from './accounts'
import { knowsPassword } from './password'
import { confirmPhone, forgetPhone, phoneNumber, sendCode, takeBoundAccount } from './phoneCodes'

type Answer = (body: Record<string, unknown>, session: Session | undefined) => Promise<object> | object

/** A login call: JSON in, and out either the token or the reason for the screen. */
const loginCall =
  (answer: Answer): Handler =>
  async (request, response, _url, { session }) =>
    sendJson(request, response, await answer(await readJson(request, 10_000), session))

const text = (value: unknown) => (typeof value === 'string' ? value : '')

function tokenFor(user: UserRecord | undefined, renewed?: Session) {
  if (!user) throw new HttpError(401, 'Please log in again.')
  if (isShut(user)) throw new HttpError(403, 'This account has been closed.')
  return { token: createToken(user._id, renewed) }
}

export const loginWithPassword = loginCall(async ({ email, password }) => {
  const user = findLogin(text(email))
  if (!(await knowsPassword(text(password), user, text(email)))) throw new HttpError(401, 'The e-mail address or the password is wrong.')
  return tokenFor(user)
})

export const sendLoginCode = loginCall(({ phone }) => {
  const number = phoneNumber(text(phone))
  const user = users.first({ phone: number })
  if (!user || isShut(user)) throw new HttpError(404, 'No account uses this phone number.')
  sendCode(number)
  return { success: true }
})

export const loginWithCode = loginCall(({ phone, code, alreadyVerified }) => {
  const number = phoneNumber(text(phone))
  if (alreadyVerified === true) return tokenFor(users.get(takeBoundAccount(number, text(code))))
  confirmPhone(number, text(code))
  forgetPhone(number)
  return tokenFor(users.first({ phone: number }))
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
