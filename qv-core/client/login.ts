import { logger } from 'qv-core/services/logger'
import { randomId } from 'qv-core/utilities/randomId'
import { sleep } from 'qv-core/utilities/timers'
import { serverUrl } from './serverAddress'

// The calls with which somebody logs in. Each gives the status and the reply, which holds a `token` or a `message` to
// show; without its arguments a call is not made and gives nothing. Tokens, passwords and codes are never logged.

const postLog = logger('helpers/rest/post')
const loginLog = logger('helpers/user/login')

/** Between two tries. */
const RETRY_DELAY = 500

export interface LoginReply {
  token?: string
  message?: string
  /** For the message's background. */
  color?: string
}

async function send(path: string, body: unknown, { headers, ...options }: RequestInit = {}): Promise<[number, LoginReply]> {
  const response = await fetch(serverUrl(path), {
    method: 'POST',
    headers: { 'Content-Type': 'application/json', ...headers },
    body: typeof body === 'string' ? body : JSON.stringify(body),
    ...options,
  })
  return [response.status, await response.json()]
}

/** By what was sent in vain; the server knows by it what it has answered already. */
const idempotencyKeys = new Map<string, string>()

/** Asks again when the answer gets lost: it may have brought the login, and a code works only once. */
export async function postJson(path: string, body: object, tries = 3): Promise<[number, LoginReply]> {
  const question = path + JSON.stringify(body)
  const key = idempotencyKeys.get(question) ?? randomId()
  idempotencyKeys.set(question, key)
  try {
    const answer = await send(path, body, { headers: { 'Idempotency-Key': key } })
    idempotencyKeys.delete(question)
    return answer
  } catch (error) {
    if (tries === 1) throw error
    await sleep(RETRY_DELAY)
    return postJson(path, body, tries - 1)
  }
}

export async function postJsonAuthorized(path: string, body: unknown, token: string, options?: RequestInit) {
  if (!token) return postLog.error('Missing token')
  return send(path, body, { headers: { Authorization: `Bearer ${token}` }, ...options })
}

export async function loginWithPassword(email: string, password: string) {
  if (!email || !password) return loginLog.error('Missing email and/or password', email, { hasPassword: Boolean(password) })
  return postJson('api/login', { email, password })
}

export const smsLogin = {
  async sendCode(phone: string) {
    if (!phone) return loginLog.error('Missing phone')
    return postJson('api/login/sms/send', { phone })
  },

  /** After a sign-up the server takes the code that has just been verified once more, marked as such. */
  async verifyCode({ phone, code, alreadyVerified = false }: { phone: string; code?: string; alreadyVerified?: boolean }) {
    if (!phone || (!code && !alreadyVerified)) return loginLog.error('Missing phone and/or code', phone)
    return postJson('api/login/sms', { phone, code, alreadyVerified })
  },
}

/** Exchanges the login token of an earlier generation of the client. */
export async function migrateLegacyToken(oldToken: string) {
  if (!oldToken) return loginLog.error('Missing oldToken')
  loginLog.info('Migrating user')
  return postJson('api/login/migrate', { oldToken })
}

export async function refreshJwt(token: string) {
  if (!token) return loginLog.error('Missing token')
  loginLog.info('Refreshing JWT')
  return postJsonAuthorized('api/login/refresh', {}, token)
}

/** The server forgets the login, so that a token which somebody has copied ends with it. */
export async function endLogin(token: string) {
  if (!token) return loginLog.error('Missing token')
  // Whoever logs out leaves the page, on a slow line before the server has heard of it.
  return postJsonAuthorized('api/login/end', {}, token, { keepalive: true })
}
