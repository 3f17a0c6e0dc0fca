import { APP_CONFIG } from 'qv-core/config/appConfig'
import { brakes } from '../brake'
import { callerNow } from '../http/caller'
import { isQuestEdition, letter, linkTo, sendMail, sendSms, sendsSms } from '../outbox'
import type { UserRecord } from '../records'
import { settings } from '../settings'
import { makeMailToken } from './mailTokens'

type Host = string | null | undefined

const PASSWORD = { main: '/reset/password/', quest: '/sfl/reset-password/' }
const VERIFY = { main: '/verify-email/', quest: '/verify-guardian/' }

/** The quest edition has pages of its own. Its people get there from letters that no page has asked for, too. */
function pageFor({ type, profile }: UserRecord, host: Host, pages: typeof PASSWORD, token: string): URL {
  const isQuestTown = settings.questUrl === settings.rootUrl
  const site = host || (type === 'guardian' || profile.simple || isQuestTown ? 'sfl' : undefined)
  return linkTo(pages[isQuestEdition(site) ? 'quest' : 'main'] + token, site)
}

/** Anybody can have these letters sent, to addresses of others too. */
export const send: typeof sendMail = (to, subject, text) => {
  brakes.letters.take(callerNow())
  brakes.lettersToOne.take(`${callerNow()} ${to}`)
  if (brakes.lettersToOneFromAll.allows(to)) sendMail(to, subject, text)
}

export function sendResetLetter(user: UserRecord, email: string, host: Host) {
  send(
    email,
    letter`Choose a new password`,
    letter`With this link you choose a new password. It works once, within an hour:
${pageFor(user, host, PASSWORD, makeMailToken('reset', user._id, email))}

If you didn't ask for it, nothing has to be done.`,
  )
}

export function sendVerifyLetter(user: UserRecord, email: string, host?: Host) {
  send(
    email,
    letter`Confirm your email address`,
    letter`Hello ${user.profile.full_name},

please confirm that this address is yours:
${pageFor(user, host, VERIFY, makeMailToken('verify', user._id, email))}`,
  )
}

/** To the address that somebody is about to leave, in case it isn't he who does it. */
export function sendKeepLetter(user: UserRecord, email: string) {
  send(
    email,
    letter`Your email address is about to change`,
    letter`Hello ${user.profile.full_name},

your account goes from this address to another one, as soon as that one is confirmed.

If it wasn't you who changed it, choose a new password within a week. Then this address stays, and every device has to log in again:
${pageFor(user, undefined, PASSWORD, makeMailToken('keep', user._id, email))}`,
  )
}

/** To somebody who can now be reached, and let in, by a phone, in case it isn't his. */
export function sendPhoneLetter(user: UserRecord, email: string, phone: string) {
  send(
    email,
    letter`A phone number was added to your account`,
    letter`Hello ${user.profile.full_name},

whoever has the phone number ending in ${phone.slice(-3)} can now log in to your account.

If it wasn't you who added it, choose a new password within a week. Then the number goes, and every device has to log in again:
${pageFor(user, undefined, PASSWORD, makeMailToken('keep', user._id, email))}`,
  )
}

/** Whoever opens it makes a prepared account his own. */
export const claimLink = ({ _id }: UserRecord, email: string, host?: Host) =>
  linkTo(`/claim-account/${makeMailToken('claim', _id, email)}?email=${encodeURIComponent(email)}`, host)

export function sendClaimLetter(
  user: UserRecord,
  email: string,
  host?: Host,
  words = 'An account has been prepared for you. This link makes it yours:',
) {
  send(
    email,
    letter`An account is waiting for you`,
    letter`Hello ${user.profile.full_name},

${words}
${claimLink(user, email, host)}`,
  )
}

/** What a deployment says to those whom its members have won over: the words are its own, never those of whoever tells us. */
const { pledge: recruitWords } = APP_CONFIG.public

interface Recruit {
  email?: string
  phone?: string
  hasAccount: boolean
}

/** To somebody whom a member has won over, as far as he can be reached: a number is enough. */
export function tellRecruit(member: UserRecord, cause: string | null | undefined, { email, phone, hasAccount }: Recruit) {
  const own = hasAccount ? recruitWords?.already_recruit_sms_override : recruitWords?.failed_recruit_sms_override
  const words = own || `${member.profile.full_name} has told us that you take part in "${cause}". Here you find each other:`
  const text = letter`${words}\n${linkTo(`/u/${member._id}`, member.site)}`
  if (email) return send(email, letter`You take part in ${cause}`, text)
  if (!phone || !sendsSms()) return
  brakes.lettersToOne.take(`${callerNow()} ${phone}`)
  sendSms(phone, text)
}

/** To a recruit for whom an account was made. */
export const welcomeRecruit = (user: UserRecord, email: string) =>
  sendClaimLetter(user, email, undefined, recruitWords?.new_recruit_sms_override)
