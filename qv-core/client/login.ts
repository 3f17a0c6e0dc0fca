import type { ErrorCode } from 'qv-core/rules/errorCodes'
import { logger } from 'qv-core/services/logger'
import { randomId } from 'qv-core/utilities/randomId'
import { sleep } from 'qv-core/utilities/timers'
import { serverUrl } from './serverUrl'

// REST calls for logging in. Each resolves to the HTTP status and the response, which has a `token` or a `message` to show. A call with
// missing arguments is not sent and resolves to undefined. Tokens, passwords and codes are never logged.

const postLog = logger('helpers/rest/post')
const loginLog = logger('helpers/user/login')

/** In ms. */
const RETRY_DELAY = 500

export interface LoginReply {
  token?: string
  message?: string
  code?: ErrorCode
  /** Background colour of the message. */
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

/** Idempotency keys by request, kept until a response arrives. */
const idempotencyKeys = new Map<string, string>()

/** Retries when the response is lost: the login may have succeeded, and a code works only once. */
export async function postJson(path: string, body: object, attempts = 3): Promise<[number, LoginReply]> {
  const request = path + JSON.stringify(body)
  const key = idempotencyKeys.get(request) ?? randomId()
  idempotencyKeys.set(request, key)
  try {
    const response = await send(path, body, { headers: { 'Idempotency-Key': key } })
    idempotencyKeys.delete(request)
    return response
  } catch (error) {
    if (attempts === 1) throw error
    await sleep(RETRY_DELAY)
    return postJson(path, body, attempts - 1)
  }
}

export async function postJsonAuthorized(path: string, body: unknown, token: string, options?: RequestInit) {
  if (!token) return postLog.error('Missing token')
  return send(path, body, { headers: { Authorization: `Bearer ${token}` }, ...options })
}

/** `hero`: the child who is playing on this device. Only their guardian can log in then. */
export async function loginWithPassword(email: string, password: string, hero?: string) {
  if (!email || !password) return loginLog.error('Missing email and/or password', email, { hasPassword: Boolean(password) })
  return postJson('api/login', { email, password, hero })
}

export const smsLogin = {
  async sendCode(phone: string) {
    if (!phone) return loginLog.error('Missing phone')
    return postJson('api/login/sms/send', { phone })
  },

  /** With `alreadyVerified`, the code that confirmed a sign-up works once more, to log in to the new account. */
  async verifyCode({ phone, code, alreadyVerified = false }: { phone: string; code?: string; alreadyVerified?: boolean }) {
    if (!phone || (!code && !alreadyVerified)) return loginLog.error('Missing phone and/or code', phone)
    return postJson('api/login/sms', { phone, code, alreadyVerified })
  },
}

/** Exchanges a token of the legacy client. */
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

/** Ends the session on the server, so that a stolen copy of the token stops working too. */
export async function endLogin(token: string) {
  if (!token) return loginLog.error('Missing token')
  // The page is left right after a logout; `keepalive` lets the request finish on a slow connection.
  return postJsonAuthorized('api/login/end', {}, token, { keepalive: true })
}
