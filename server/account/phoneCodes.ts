import { createHmac, randomInt, timingSafeEqual } from 'node:crypto'
import { parsePhoneNumberFromString } from 'libphonenumber-js/min'
import { brakes, countTry } from '../brake'
import { callerNow } from '../http/caller'
import { letter, sendSms } from '../outbox'
import { demand } from '../refusal'
import { secret } from '../session'
import { Collection, type Stored } from '../store/collection'

const LIFE = 10 * 60_000
/** Who has proven his number may take his time for the rest of the sign-up. */
const PROVEN_LIFE = 24 * 60 * 60_000

/** The newest code that somebody has had sent to a number. Others get codes of their own, and so spoil nobody's. */
interface PhoneCode extends Stored {
  phone: string
  hash: string
  sent: number
  /** When the right code came. */
  confirmed?: number
  /** The account that was made with it, and when. */
  account?: string
  made?: number
}

const codes = new Collection<PhoneCode>('phoneCodes', { phone: 'phone', sent: 'sent' })

const ownId = (phone: string) => `${phone} ${callerNow()}`

const hashOf = (phone: string, code: string) => createHmac('sha256', secret('codes')).update(`${phone} ${code}`).digest('base64url')
const isCode = ({ phone, hash }: PhoneCode, code: string) => timingSafeEqual(Buffer.from(hashOf(phone, code)), Buffer.from(hash))

/** A number in its one form, "+" and digits, however it was typed. */
export function phoneNumber(text: string | null | undefined): string {
  const parsed = parsePhoneNumberFromString(text?.trim().replace(/^(00)?(?=\d)/, '+') ?? '')
  const phone = parsed?.isPossible() ? parsed.number : undefined
  demand(phone, 'This is not a phone number.')
  return phone
}

export function sendCode(phone: string) {
  const _id = ownId(phone)
  countTry(_id, brakes.smsFromAll, phone, brakes.smsToOne)
  for (const old of codes.list({ phone }))
    if (old._id === _id || (old.confirmed ?? old.sent + LIFE - PROVEN_LIFE) < Date.now() - PROVEN_LIFE) codes.remove(old._id)
  const code = String(randomInt(10_000)).padStart(4, '0')
  codes.insert({ _id, phone, hash: hashOf(phone, code), sent: Date.now() })
  sendSms('reader', phone, letter`Your code is ${code}. It is good for ten minutes.`)
}

/** Refuses a wrong code. */
export function confirmPhone(phone: string, code: string) {
  // A phone may have changed its network while the code was on its way.
  const sent = codes.get(ownId(phone)) ?? codes.first({ phone }, '-sent')
  demand(sent && !sent.confirmed && sent.sent > Date.now() - LIFE, 'Please ask for a new code.')
  const welcome = countTry(ownId(phone), brakes.smsCodesFromAll, phone, brakes.smsCodes)
  demand(isCode(sent, code), 'This code is wrong.')
  welcome()
  brakes.smsToOne.forget(ownId(phone))
  codes.remove(sent._id)
  codes.insert({ ...sent, _id: ownId(phone), confirmed: Date.now() })
}

export const forgetPhone = (phone: string) => codes.removeWhere({ phone })

/** Lets whoever has confirmed a number make one account with it. */
export function bindPhone(phone: string, account: string) {
  const sent = codes.get(ownId(phone))
  const isProven = sent?.confirmed && sent.confirmed > Date.now() - PROVEN_LIFE
  demand(isProven && !sent.account, 'Please confirm your phone number first.')
  codes.update(sent._id, { account, made: Date.now() })
}

/** The account just made with a confirmed number, for the first login with the same code; it works once. */
export function takeBoundAccount(phone: string, code: string): string | undefined {
  const sent = codes.list({ phone }).find(({ made = 0 }) => made > Date.now() - LIFE)
  if (!sent) return undefined
  const welcome = countTry(ownId(phone), brakes.smsCodesFromAll, phone, brakes.smsCodes)
  if (!isCode(sent, code)) return undefined
  welcome()
  forgetPhone(phone)
  return sent.account
}
