import { createHmac, randomInt, timingSafeEqual } from 'node:crypto'
import { parsePhoneNumberFromString } from 'libphonenumber-js/min'
import { ensure } from '../errors'
import { currentCaller } from '../http/caller'
import { countAttempt, rateLimits } from '../limits/rateLimits'
import { demandSms, mailText, sendSms } from '../mail/sendMail'
import { Collection, type Stored } from '../store/collection'
import { secret } from './session'

const CODE_LIFETIME = 10 * 60_000
/** Who has proven his number may take his time for the rest of the sign-up. */
const PROOF_LIFETIME = 24 * 60 * 60_000
/** Four digits are found by trying: a code ends after so many wrong tries, whoever made them. */
const MAX_WRONG_TRIES = 5

/** A code that was sent to a number, by the number; and once it has come back, the proof of whoever had it, by his own id. */
interface PhoneCode extends Stored {
  phone: string
  hash: string
  sent: number
  /** Nobody could have logged in with it: it only looks the same to whoever asks. */
  isUnsent?: boolean
  /** How many wrong tries there were, from browsers that are known to the account and from all others. */
  wrongAtHome?: number
  wrong?: number
  /** When the right code came. */
  confirmed?: number
  /** The account that was made with it, and when. */
  account?: string
  made?: number
}

const codes = new Collection<PhoneCode>('phoneCodes', { phone: 'phone', sent: 'sent' })

const proofId = (phone: string) => `${phone} ${currentCaller()}`

const hashOf = (phone: string, code: string) => createHmac('sha256', secret('codes')).update(`${phone} ${code}`).digest('base64url')
const matchesCode = ({ phone, hash }: PhoneCode, code: string) => timingSafeEqual(Buffer.from(hashOf(phone, code)), Buffer.from(hash))

/** A number in its one form, "+" and digits, however it was typed. */
export function normalizePhone(text: string | null | undefined): string {
  const parsed = parsePhoneNumberFromString(text?.trim().replace(/^(00)?(?=\d)/, '+') ?? '')
  const phone = parsed?.isPossible() ? parsed.number : undefined
  ensure(phone, 'This is not a phone number.')
  return phone
}

/** Others who try a code until it ends don't end it for whose account it opens. */
const wrongTriesField = (browser: string | undefined) => (browser ? 'wrongAtHome' : 'wrong')

const findValidCode = (phone: string, browser: string | undefined) => {
  const sent = codes.get(phone)
  return sent && sent.sent > Date.now() - CODE_LIFETIME && (sent[wrongTriesField(browser)] ?? 0) < MAX_WRONG_TRIES ? sent : undefined
}

interface SendOptions {
  /** Only such a number gets a code, but nobody who asks can tell. */
  isExpected?: boolean
  /** One that is known to the account: it doesn't wait for what others do. */
  browser?: string
}

/** Sends a code to a number, but no second one while the first is good: it would cost the town, and whoever gets it his sleep. */
export function sendCode(phone: string, { isExpected = true, browser }: SendOptions = {}) {
  // Also where this number gets no code, or the page would say that one was sent.
  demandSms()
  const good = findValidCode(phone, browser)
  if (good && !(good.isUnsent && isExpected)) return
  countAttempt(`${phone} ${browser ?? currentCaller()}`, rateLimits.smsFromAll, browser ?? phone, rateLimits.smsToOne)
  // Nobody keeps a list of numbers here, and no message to them that would be counted.
  if (!isExpected) rateLimits.sms.consume(`others ${currentCaller()}`)
  for (const { _id } of codes.select('WHERE sent < ? LIMIT 50', [Date.now() - PROOF_LIFETIME - CODE_LIFETIME])) codes.remove(_id)
  for (const old of codes.list({ phone })) if ((old.confirmed ?? 0) < Date.now() - PROOF_LIFETIME) codes.remove(old._id)
  const code = String(randomInt(10_000)).padStart(4, '0')
  codes.insert({ _id: phone, phone, hash: hashOf(phone, code), sent: Date.now(), isUnsent: !isExpected })
  if (isExpected) sendSms('reader', phone, mailText`Your code is ${{ ours: code }}. It is valid for ten minutes.`)
}

/** Counts a try at a code, so that nobody tries many numbers, or one for long. */
function isCorrectCode(sent: PhoneCode, code: string, browser?: string): boolean {
  const place = browser ?? currentCaller()
  const count = wrongTriesField(browser)
  const welcome = countAttempt(`${sent.phone} ${place}`, rateLimits.smsTries, place, rateLimits.smsTriesAtOne)
  const isRight = matchesCode(sent, code)
  if (isRight) welcome()
  else codes.update(sent._id, { [count]: (sent[count] ?? 0) + 1 })
  return isRight
}

/** Refuses a wrong code. */
export function confirmPhone(phone: string, code: string, browser?: string) {
  const sent = findValidCode(phone, browser)
  ensure(sent, 'Please ask for a new code.')
  ensure(isCorrectCode(sent, code, browser), 'This code is wrong.', 'WRONG_CODE')
  rateLimits.smsToOne.reset(`${phone} ${browser ?? currentCaller()}`)
  codes.remove(sent._id)
  codes.remove(proofId(phone))
  codes.insert({ ...sent, _id: proofId(phone), confirmed: Date.now() })
}

export const deletePhoneCodes = (phone: string) => codes.removeWhere({ phone })

/** The proof that the caller has confirmed a number, with which he makes one account. */
export function ensurePhoneConfirmed(phone: string): PhoneCode {
  const proof = codes.get(proofId(phone))
  ensure(proof?.confirmed && proof.confirmed > Date.now() - PROOF_LIFETIME && !proof.account, 'Please confirm your phone number first.')
  return proof
}

export const linkPhoneToAccount = (phone: string, account: string) =>
  codes.update(ensurePhoneConfirmed(phone)._id, { account, made: Date.now() })

/** The account just made with a confirmed number, for the first login with the same code; it works once. */
export function takeLinkedAccount(phone: string, code: string): string | undefined {
  const sent = codes.list({ phone }).find(({ made = 0, wrong = 0 }) => made > Date.now() - CODE_LIFETIME && wrong < MAX_WRONG_TRIES)
  if (!sent || !isCorrectCode(sent, code)) return undefined
  deletePhoneCodes(phone)
  return sent.account
}
