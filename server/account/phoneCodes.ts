import { createHmac, randomInt, timingSafeEqual } from 'node:crypto'
import { parsePhoneNumberFromString } from 'libphonenumber-js/min'
import { Brake } from '../brake'
import { callerNow } from '../http/caller'
import { letter, sendSms } from '../outbox'
import { demand } from '../refusal'
import { secret } from '../session'
import { Collection, type Stored } from '../store/collection'

const LIFE = 10 * 60_000
/** Who has proven his number may take his time for the rest of the sign-up. */
const PROVEN_LIFE = 24 * 60 * 60_000
const HOUR = 60 * 60_000
const TRIES = 5

// Four digits are soon guessed by whoever may ask for new ones without end. One caller is held back long before all are, so
// that he doesn't keep the number's owner from logging in.
const toNumberByOne = new Brake(5, 2 * HOUR)
const toNumberByAll = new Brake(15, HOUR)

/** The newest code sent to a number; the number is the `_id`. */
interface PhoneCode extends Stored {
  hash: string
  sent: number
  tries: number
  /** When the right code came. */
  confirmed?: number
  /** The account that was made with it, and when. */
  account?: string
  made?: number
}

const codes = new Collection<PhoneCode>('phoneCodes', {})

const hashOf = (phone: string, code: string) => createHmac('sha256', secret('codes')).update(`${phone} ${code}`).digest('base64url')
const isCode = ({ _id, hash }: PhoneCode, code: string) => timingSafeEqual(Buffer.from(hashOf(_id, code)), Buffer.from(hash))

/** A number in its one form, "+" and digits, however it was typed. */
export function phoneNumber(text: string | null | undefined): string {
  const parsed = parsePhoneNumberFromString(text?.trim().replace(/^(00)?(?=\d)/, '+') ?? '')
  const phone = parsed?.isPossible() ? parsed.number : undefined
  demand(phone, 'This is not a phone number.')
  return phone
}

export function sendCode(phone: string) {
  toNumberByOne.take(`${callerNow()} ${phone}`)
  toNumberByAll.take(phone)
  const code = String(randomInt(10_000)).padStart(4, '0')
  codes.remove(phone)
  codes.insert({ _id: phone, hash: hashOf(phone, code), sent: Date.now(), tries: 0 })
  sendSms(phone, letter`Your code is ${code}. It is good for ten minutes.`)
}

/** Refuses a wrong code. It has to run outside of a transaction, which would take the count of tries back. */
export function confirmPhone(phone: string, code: string) {
  const sent = codes.get(phone)
  demand(sent && !sent.confirmed && sent.sent > Date.now() - LIFE && sent.tries < TRIES, 'Please ask for a new code.')
  codes.update(phone, { tries: sent.tries + 1 })
  demand(isCode(sent, code), 'This code is wrong.')
  codes.update(phone, { confirmed: Date.now() })
  toNumberByOne.forget(`${callerNow()} ${phone}`)
  toNumberByAll.forget(phone)
}

export const forgetPhone = (phone: string) => codes.remove(phone)

/** Lets a confirmed number make one account. */
export function bindPhone(phone: string, account: string) {
  const sent = codes.get(phone)
  const isProven = sent?.confirmed && sent.confirmed > Date.now() - PROVEN_LIFE
  demand(isProven && !sent.account, 'Please confirm your phone number first.')
  codes.update(phone, { account, made: Date.now() })
}

/** The account just made with a confirmed number, for the first login with the same code; it works once. */
export function takeBoundAccount(phone: string, code: string): string | undefined {
  const sent = codes.get(phone)
  if (!sent?.account || !sent.made || sent.made < Date.now() - LIFE || sent.tries >= TRIES) return undefined
  codes.update(phone, { tries: sent.tries + 1 })
  if (!isCode(sent, code)) return undefined
  codes.remove(phone)
  return sent.account
}
