import { linkRoot, sendMail } from '../outbox'
import type { UserRecord } from '../records'
import { makeMailToken } from './mailTokens'

type Host = string | null | undefined

/** The quest edition has pages of its own; it names itself in place of a host. */
const isQuestEdition = (host: Host) => host === 'sfl' || host === 'skyforge'

export function sendResetLetter({ _id }: UserRecord, email: string, host: Host) {
  const path = isQuestEdition(host) ? '/sfl/reset-password/' : '/reset/password/'
  sendMail(
    email,
    'Choose a new password',
    `With this link you choose a new password. It works once, within an hour:
${linkRoot(host)}${path}${makeMailToken('reset', _id, email)}

If you didn't ask for it, nothing has to be done.`,
  )
}

export function sendVerifyLetter({ _id, profile }: UserRecord, email: string, host: Host) {
  const path = isQuestEdition(host) ? '/verify-guardian/' : '/verify-email/'
  sendMail(
    email,
    'Confirm your e-mail address',
    `Hello ${profile.full_name},

please confirm that this address is yours:
${linkRoot(host)}${path}${makeMailToken('verify', _id, email)}`,
  )
}

export function sendClaimLetter({ _id, profile }: UserRecord, email: string, host: Host) {
  sendMail(
    email,
    'An account is waiting for you',
    `Hello ${profile.full_name},

an account has been prepared for you. With this link you make it yours:
${linkRoot(host)}/claim-account/${makeMailToken('claim', _id, email)}?email=${encodeURIComponent(email)}`,
  )
}
