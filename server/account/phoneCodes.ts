import { createHmac, randomInt, timingSafeEqual } from 'node:crypto'
import { parsePhoneNumberFromString } from 'libphonenumber-js/min'
import { ensure, UserError } from '../errors'
import { currentCaller } from '../http/caller'
import { type RateLimiter, rateLimits } from '../limits/rateLimits'
import { ensureSmsAvailable, mailText, sendSms } from '../mail/sendMail'
import { Collection, newId, type Stored } from '../store/collection'
import { secret } from './session'

const CODE_LIFETIME = 10 * 60_000
/** In ms. Until then, the SMS may still be on its way. */
const RESEND_DELAY = 60_000
/** In ms. The time that users have to complete the sign-up after confirming their number. */
const PROOF_LIFETIME = 24 * 60 * 60_000
/** Four digits can be guessed, so a code expires after this many failed attempts, even if different callers made them. See `confirmLogin`. */
const MAX_FAILED_ATTEMPTS = 3

/**
 * A code sent by SMS, stored under the phone number. Once the code is confirmed, the record gets a random `_id`, which is the caller's proof
 * of owning the number.
 */
interface PhoneCode extends Stored {
  phone: string
  hash: string
  sent: number
  /** No SMS was sent, because nobody could log in with this number. The caller can't tell the difference. */
  isUnsent?: boolean
  /** Sent after another code had been entered correctly. */
  isSecond?: boolean
  /** Failed attempts from all browsers that aren't known to the account. */
  wrong?: number
  /** Failed attempts from browsers that are known to the account. */
  wrongAtHome?: number
  /** When the correct code was entered. */
  confirmed?: number
  /** The IP address where it was entered. Only kept for clients that don't ask for a proof: see `issueProof`. */
  caller?: string | null
  /** The account that was created with this number, and when. */
  account?: string
  made?: number
}

const codes = new Collection<PhoneCode>('phoneCodes', { phone: 'phone', sent: 'sent' })

const hashOf = (phone: string, code: string) => createHmac('sha256', secret('codes')).update(`${phone} ${code}`).digest('base64url')
const matchesCode = ({ phone, hash }: PhoneCode, code: string) => timingSafeEqual(Buffer.from(hashOf(phone, code)), Buffer.from(hash))

/** The number in international format, "+" and digits, however it was typed. */
export function normalizePhone(text: string | null | undefined): string {
  const parsed = parsePhoneNumberFromString(text?.trim().replace(/^(00)?(?=\d)/, '+') ?? '')
  const phone = parsed?.isPossible() ? parsed.number : undefined
  ensure(phone, 'Please check the phone number and its country.')
  return phone
}

/** Failed attempts from known browsers are counted separately, so that strangers can't use up the attempts of the account's owner. */
const failedAttemptsField = (browser: string | undefined) => (browser ? 'wrongAtHome' : 'wrong')

const findValidCode = (phone: string, browser: string | undefined) => {
  const sent = codes.get(phone)
  return sent && sent.sent > Date.now() - CODE_LIFETIME && (sent[failedAttemptsField(browser)] ?? 0) < MAX_FAILED_ATTEMPTS
    ? sent
    : undefined
}

interface SendOptions {
  /** Whether anybody could log in or sign up with the code. If not, no SMS is sent, but the caller can't tell. */
  isExpected?: boolean
  /** Whether the code is for an existing account. Set it even if there is none, or the daily limits would reveal that. */
  isForMember?: boolean
  /** A browser that is known to the account. It has its own rate limit. */
  browser?: string
  isSecond?: boolean
}

/** Rate limits that a correct code refunds. Known browsers have their own, so that strangers can't use them up. */
const limitsFor = (phone: string, client = currentCaller()): [RateLimiter, string][] => [
  [rateLimits.sms, client],
  [rateLimits.codesToOne, `${phone} ${client}`],
]

/** Ignores a repeated request within a minute. Otherwise a double click would send two codes, of which only one works. */
export function sendCode(phone: string, { isExpected = true, isForMember = false, browser, isSecond }: SendOptions = {}) {
  // Checked even if no SMS will be sent, so that the response is the same.
  ensureSmsAvailable()
  const current = findValidCode(phone, browser)
  if (current && current.sent > Date.now() - RESEND_DELAY && !(current.isUnsent && isExpected)) return
  const dailyLimiter = isForMember ? rateLimits.smsToMembers : rateLimits.smsToOthers
  const limits: [RateLimiter, string][] = [
    ...limitsFor(phone, browser),
    [rateLimits.codesToOneFromAll, browser ? `${phone} known browsers` : phone],
  ]
  // All are checked first: a code that isn't sent must not count.
  for (const [limiter, key] of [...limits, [dailyLimiter, 'all'] as const]) limiter.ensureAvailable(key)
  for (const [limiter, key] of limits) limiter.consume(key)
  for (const { _id } of codes.select('WHERE sent < ? LIMIT 50', [Date.now() - PROOF_LIFETIME - CODE_LIFETIME])) codes.remove(_id)
  for (const old of codes.list({ phone })) if ((old.confirmed ?? 0) < Date.now() - PROOF_LIFETIME) codes.remove(old._id)
  const code = String(randomInt(10_000)).padStart(4, '0')
  if (isExpected) sendSms('recipient', phone, mailText`Your code is ${{ safeText: code }}. It is valid for ten minutes.`, dailyLimiter)
  codes.insert({ _id: phone, phone, hash: hashOf(phone, code), sent: Date.now(), isUnsent: !isExpected, isSecond })
}

function isCorrectCode(sent: PhoneCode, code: string, browser?: string): boolean {
  const field = failedAttemptsField(browser)
  const isCorrect = matchesCode(sent, code)
  if (!isCorrect) {
    codes.update(sent._id, { [field]: (sent[field] ?? 0) + 1 })
    if (!browser && !sent.isUnsent) rateLimits.wrongCodes.tryConsume('all')
  }
  return isCorrect
}

/** Throws if the code is wrong or expired. */
export function ensureCorrectCode(phone: string, code: string, browser?: string): PhoneCode {
  const sent = findValidCode(phone, browser)
  ensure(sent, 'Please ask for a new code.')
  ensure(isCorrectCode(sent, code, browser), 'This code is wrong.', 'WRONG_CODE')
  return sent
}

/** Like `ensureCorrectCode`, but the code can't be used again. Returns the `_id` of the confirmed code. */
export function confirmPhone(phone: string, code: string, browser?: string): string {
  const sent = ensureCorrectCode(phone, code, browser)
  for (const [limiter, key] of limitsFor(phone, browser)) limiter.refund(key)
  codes.remove(sent._id)
  return codes.insert({ ...sent, _id: newId(), confirmed: Date.now(), caller: currentCaller() })._id
}

/**
 * Returns the proof with which the client can sign up. From then on, nobody at the same IP address can sign up with the number without it.
 * Older clients, such as installed phone apps, don't ask for a proof.
 */
export const issueProof = (confirmedCode: string) => codes.update(confirmedCode, { caller: null })._id

export const deletePhoneCodes = (phone: string) => codes.removeWhere({ phone })

/**
 * Throws unless the caller may log in with this code. With many numbers and IP addresses, somebody could guess the code of some account.
 * So after many wrong codes, browsers that aren't known to the account need a second code.
 */
export function confirmLogin(phone: string, code: string, browser?: string) {
  const isSecond = codes.get(phone)?.isSecond
  confirmPhone(phone, code, browser)
  deletePhoneCodes(phone)
  if (browser || isSecond || rateLimits.wrongCodes.remaining('all') >= 1) return
  sendCode(phone, { isForMember: true, isSecond: true })
  throw new UserError('That was right. To protect your account, we have sent you a second code. Please enter that one too.')
}

/** Returns the confirmed code, with which one new account can be created. */
export function ensurePhoneConfirmed(phone: string, proof: string | null | undefined): PhoneCode {
  const isFromCaller = ({ _id, caller }: PhoneCode) => (proof ? _id === proof : caller === currentCaller())
  const isUsable = ({ confirmed = 0, account }: PhoneCode) => confirmed > Date.now() - PROOF_LIFETIME && !account
  const sent = codes.list({ phone }).find((each) => isFromCaller(each) && isUsable(each))
  ensure(sent, 'Please confirm your phone number first.')
  return sent
}

export const linkPhoneToAccount = ({ _id }: PhoneCode, account: string) => codes.update(_id, { account, made: Date.now() })

/** The account that was just created with this number. After the sign-up, the client logs in by sending the same code again. */
export function takeLinkedAccount(phone: string, code: string): string | undefined {
  const sent = codes.list({ phone }).find(({ made = 0, wrong = 0 }) => made > Date.now() - CODE_LIFETIME && wrong < MAX_FAILED_ATTEMPTS)
  if (!sent || !isCorrectCode(sent, code)) return undefined
  deletePhoneCodes(phone)
  return sent.account
}
