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
  sendMail(to, subject, text)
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
    letter`Confirm your e-mail address`,
    letter`Hello ${user.profile.full_name},

please confirm that this address is yours:
${pageFor(user, host, VERIFY, makeMailToken('verify', user._id, email))}`,
  )
}

/** To the address that somebody is about to leave, in case it isn't he who does it. */
export function sendKeepLetter(user: UserRecord, email: string) {
  send(
    email,
    letter`Your e-mail address changes`,
    letter`Hello ${user.profile.full_name},

your account goes from this address to another one, as soon as that one is confirmed.

If it wasn't you who changed it, choose a new password within a week. Then this address stays, and every device has to log in again:
${pageFor(user, undefined, PASSWORD, makeMailToken('keep', user._id, email))}`,
  )
}

/** Whoever opens it makes a prepared account his own. */
export const claimLink = ({ _id }: UserRecord, email: string, host?: Host) =>
  linkTo(`/claim-account/${makeMailToken('claim', _id, email)}?email=${encodeURIComponent(email)}`, host)

export function sendClaimLetter(user: UserRecord, email: string, host?: Host) {
  send(
    email,
    letter`An account is waiting for you`,
    letter`Hello ${user.profile.full_name},

an account has been prepared for you. With this link you make it yours:
${claimLink(user, email, host)}`,
  )
}

/** To somebody whom a member has won over, as far as he can be reached: a number is enough. */
export function tellRecruit(member: UserRecord, cause: string | null | undefined, { email, phone }: { email?: string; phone?: string }) {
  const { full_name } = member.profile
  const page = linkTo(`/u/${member._id}`)
  if (email) {
    const text = letter`${full_name} has told us that you take part in "${cause}". Here you find each other:\n${page}`
    return send(email, letter`You take part in ${cause}`, text)
  }
  if (!phone || !sendsSms()) return
  brakes.lettersToOne.take(`${callerNow()} ${phone}`)
  sendSms(phone, letter`${full_name} has told us that you take part in "${cause}": ${page}`)
}
