import { createHmac, randomInt, timingSafeEqual } from 'node:crypto'
import { parsePhoneNumberFromString } from 'libphonenumber-js/min'
import { brakes, countTry } from '../brake'
import { callerNow } from '../http/caller'
import { demandSms, letter, sendSms } from '../outbox'
import { demand } from '../refusal'
import { secret } from '../session'
import { Collection, type Stored } from '../store/collection'

const LIFE = 10 * 60_000
/** Who has proven his number may take his time for the rest of the sign-up. */
const PROVEN_LIFE = 24 * 60 * 60_000
/** Four digits are found by trying: a code ends after so many wrong tries, whoever made them. */
const MOST_WRONG = 5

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

const proofId = (phone: string) => `${phone} ${callerNow()}`

const hashOf = (phone: string, code: string) => createHmac('sha256', secret('codes')).update(`${phone} ${code}`).digest('base64url')
const isCode = ({ phone, hash }: PhoneCode, code: string) => timingSafeEqual(Buffer.from(hashOf(phone, code)), Buffer.from(hash))

/** A number in its one form, "+" and digits, however it was typed. */
export function phoneNumber(text: string | null | undefined): string {
  const parsed = parsePhoneNumberFromString(text?.trim().replace(/^(00)?(?=\d)/, '+') ?? '')
  const phone = parsed?.isPossible() ? parsed.number : undefined
  demand(phone, 'This is not a phone number.')
  return phone
}

/** Others who try a code until it ends don't end it for whose account it opens. */
const countOf = (browser: string | undefined) => (browser ? 'wrongAtHome' : 'wrong')

const goodCode = (phone: string, browser: string | undefined) => {
  const sent = codes.get(phone)
  return sent && sent.sent > Date.now() - LIFE && (sent[countOf(browser)] ?? 0) < MOST_WRONG ? sent : undefined
}

interface Wish {
  /** Only such a number gets a code, but nobody who asks can tell. */
  isExpected?: boolean
  /** One that is known to the account: it doesn't wait for what others do. */
  browser?: string
}

/** Sends a code to a number, but no second one while the first is good: it would cost the town, and whoever gets it his sleep. */
export function sendCode(phone: string, { isExpected = true, browser }: Wish = {}) {
  // Also where this number gets no code, or the page would say that one was sent.
  demandSms()
  const good = goodCode(phone, browser)
  if (good && !(good.isUnsent && isExpected)) return
  countTry(`${phone} ${browser ?? callerNow()}`, brakes.smsFromAll, browser ?? phone, brakes.smsToOne)
  // Nobody keeps a list of numbers here, and no message to them that would be counted.
  if (!isExpected) brakes.textMessages.take(`others ${callerNow()}`)
  for (const { _id } of codes.select('WHERE sent < ? LIMIT 50', [Date.now() - PROVEN_LIFE - LIFE])) codes.remove(_id)
  for (const old of codes.list({ phone })) if ((old.confirmed ?? 0) < Date.now() - PROVEN_LIFE) codes.remove(old._id)
  const code = String(randomInt(10_000)).padStart(4, '0')
  codes.insert({ _id: phone, phone, hash: hashOf(phone, code), sent: Date.now(), isUnsent: !isExpected })
  if (isExpected) sendSms('reader', phone, letter`Your code is ${{ ours: code }}. It is good for ten minutes.`)
}

/** Counts a try at a code, so that nobody tries many numbers, or one for long. */
function isRightCode(sent: PhoneCode, code: string, browser?: string): boolean {
  const place = browser ?? callerNow()
  const count = countOf(browser)
  const welcome = countTry(`${sent.phone} ${place}`, brakes.smsTries, place, brakes.smsTriesAtOne)
  const isRight = isCode(sent, code)
  if (isRight) welcome()
  else codes.update(sent._id, { [count]: (sent[count] ?? 0) + 1 })
  return isRight
}

/** Refuses a wrong code. */
export function confirmPhone(phone: string, code: string, browser?: string) {
  const sent = goodCode(phone, browser)
  demand(sent, 'Please ask for a new code.')
  demand(isRightCode(sent, code, browser), 'This code is wrong.', 'WRONG_CODE')
  brakes.smsToOne.forget(`${phone} ${browser ?? callerNow()}`)
  codes.remove(sent._id)
  codes.remove(proofId(phone))
  codes.insert({ ...sent, _id: proofId(phone), confirmed: Date.now() })
}

export const forgetPhone = (phone: string) => codes.removeWhere({ phone })

/** The proof that the caller has confirmed a number, with which he makes one account. */
export function demandProof(phone: string): PhoneCode {
  const proof = codes.get(proofId(phone))
  demand(proof?.confirmed && proof.confirmed > Date.now() - PROVEN_LIFE && !proof.account, 'Please confirm your phone number first.')
  return proof
}

export const bindPhone = (phone: string, account: string) => codes.update(demandProof(phone)._id, { account, made: Date.now() })

/** The account just made with a confirmed number, for the first login with the same code; it works once. */
export function takeBoundAccount(phone: string, code: string): string | undefined {
  const sent = codes.list({ phone }).find(({ made = 0, wrong = 0 }) => made > Date.now() - LIFE && wrong < MOST_WRONG)
  if (!sent || !isRightCode(sent, code)) return undefined
  forgetPhone(phone)
  return sent.account
}
