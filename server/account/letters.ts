import { withQuery } from 'qv-core/config/addresses'
import { APP_CONFIG } from 'qv-core/config/appConfig'
import { brakes } from '../brake'
import { callerNow } from '../http/caller'
import { isQuestEdition, type Letter, letter, linkTo, type Sender, sendMail, sendSms, sendsSms } from '../outbox'
import type { UserRecord } from '../records'
import { settings } from '../settings'
import { SITE_NAME } from '../siteName'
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

/** Anybody can have these letters sent, to addresses of others too. However many others write, somebody gets what he asks for himself. */
export const send: typeof sendMail = (sender, to, subject, text) => {
  const kind = sender === 'reader' ? 'own' : 'others'
  brakes.letters.take(callerNow())
  brakes.lettersToOne.take(`${callerNow()} ${kind} ${to}`)
  if (brakes.lettersToOneFromAll.allows(`${kind} ${to}`)) sendMail(sender, to, subject, text)
}

/** What somebody has to hear about his account is never left out: rather it doesn't happen. */
const warn = (to: string, subject: Letter, text: Letter) => {
  brakes.lettersToOne.take(`warnings ${to}`)
  sendMail('reader', to, subject, text)
}

export function sendResetLetter(user: UserRecord, email: string, host: Host) {
  send(
    'reader',
    email,
    letter`Choose a new password`,
    letter`With this link you choose a new password. It works once, within an hour:
${pageFor(user, host, PASSWORD, makeMailToken('reset', user._id, email))}

If you didn't ask for it, nothing has to be done.`,
  )
}

export function sendVerifyLetter(user: UserRecord, email: string, host?: Host) {
  send(
    'reader',
    email,
    letter`Confirm your email address`,
    letter`Hello ${user.profile.full_name},

please confirm that this address is yours:
${pageFor(user, host, VERIFY, makeMailToken('verify', user._id, email))}`,
  )
}

/** To the address that somebody is about to leave, in case it isn't he who does it. */
export function sendKeepLetter(user: UserRecord, email: string) {
  warn(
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
  warn(
    email,
    letter`A phone number was added to your account`,
    letter`Hello ${user.profile.full_name},

whoever has the phone number ending in ${{ ours: phone.slice(-3) }} can now log in to your account.

If it wasn't you who added it, choose a new password within a week. Then the number goes, and every device has to log in again:
${pageFor(user, undefined, PASSWORD, makeMailToken('keep', user._id, email))}`,
  )
}

/** Whoever opens it makes a prepared account his own. */
export const claimLink = (user: UserRecord, email: string, host?: Host) => linkTo(claimPath(user, email), host)
const claimPath = ({ _id }: UserRecord, email: string) =>
  `/claim-account/${makeMailToken('claim', _id, email)}?email=${encodeURIComponent(email)}`

/** Where a letter leads somebody who has an account: through the login, or, as long as he is a guest, through making the account his own. */
export const wayTo = (path: string, user: UserRecord, host?: Host): URL =>
  linkTo(
    withQuery(user.accountStatus === 'invited' && user.email ? claimPath(user, user.email) : '/login?mode=email', { returnTo: path }),
    user.site ?? host,
  )

interface Preparation {
  by?: Sender
  /** In place of our usual ones. */
  words?: string | null
}

export function sendClaimLetter(user: UserRecord, email: string, host?: Host, { by = 'reader', words }: Preparation = {}) {
  const theirs =
    by instanceof Object ? `${by.profile.full_name} has prepared an account at ${SITE_NAME} for you. This link makes it yours:` : null
  const ours = `An account at ${SITE_NAME} has been prepared for you. This link makes it yours:`
  send(
    by,
    email,
    letter`An account is waiting for you`,
    letter`Hello ${user.profile.full_name},

${words ? { ours: words } : { theirs, ours }}
${claimLink(user, email, host)}`,
  )
}

/** What a deployment says to those whom its members have won over: the words are its own, never those of whoever tells us. */
const { pledge: recruitWords } = APP_CONFIG.public

interface Recruit {
  email?: string
  phone?: string
  account?: UserRecord
}

/** To somebody whom a member has won over, as far as he can be reached: a number is enough. */
export function tellRecruit(member: UserRecord, cause: string | null | undefined, { email, phone, account }: Recruit) {
  const own = account ? recruitWords?.already_recruit_sms_override : recruitWords?.failed_recruit_sms_override
  const path = `/u/${member._id}`
  const link = account ? wayTo(path, account) : linkTo(path, member.site)
  const who = { theirs: member.profile.full_name, ours: 'Somebody' }
  const what = { theirs: cause && `"${cause}"`, ours: 'something here' }
  const text = own
    ? letter`${{ ours: own }}\n${link}`
    : letter`${who} has told us that you take part in ${what}. Here you find each other:\n${link}`
  if (email) return send(member, email, letter`You take part in ${{ theirs: cause, ours: 'something' }}`, text)
  if (!phone || !sendsSms()) return
  brakes.lettersToOne.take(`${callerNow()} ${phone}`)
  sendSms(member, phone, text)
}

/** To a recruit for whom an account was made. */
export const welcomeRecruit = (user: UserRecord, email: string, host?: Host) =>
  sendClaimLetter(user, email, host, { words: recruitWords?.new_recruit_sms_override })
