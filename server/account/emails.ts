import { APP_CONFIG } from 'qv-core/config/appConfig'
import { withQuery } from 'qv-core/config/urls'
import { currentCaller } from '../http/caller'
import { rateLimits } from '../limits/rateLimits'
import { canSendSms, isQuestEdition, linkTo, type MailText, mailText, type Sender, sendMail, sendSms } from '../mail/sendMail'
import { settings } from '../settings'
import { SITE_NAME } from '../siteName'
import type { UserRecord } from '../store/records'
import { createMailToken } from './mailTokens'

type Host = string | null | undefined

const PASSWORD = { main: '/reset/password/', quest: '/sfl/reset-password/' }
const VERIFY = { main: '/verify-email/', quest: '/verify-guardian/' }

/** The quest edition has its own pages. Its users are also sent there if no page requested the email. */
function pageFor({ type, profile }: UserRecord, host: Host, pages: typeof PASSWORD, token: string): URL {
  const isQuestInstance = settings.questUrl === settings.rootUrl
  const site = host || (type === 'guardian' || profile.simple || isQuestInstance ? 'sfl' : undefined)
  return linkTo(pages[isQuestEdition(site) ? 'quest' : 'main'] + token, site)
}

/** The address is in the link so that the login afterwards can fill it in. */
function passwordPage(user: UserRecord, host: Host, kind: 'reset' | 'keep', email: string): URL {
  const page = pageFor(user, host, PASSWORD, createMailToken(kind, user._id, email))
  page.searchParams.set('email', email)
  return page
}

/** Anybody can trigger these emails, also to other people's addresses. Emails that recipients request themselves have their own limit. */
export const sendRateLimitedMail: typeof sendMail = (sender, to, subject, text) => {
  const kind = sender === 'recipient' ? 'own' : 'others'
  rateLimits.emails.consume(currentCaller())
  rateLimits.emailsToOne.consume(`${currentCaller()} ${kind} ${to}`)
  if (rateLimits.emailsToOneFromAll.tryConsume(`${kind} ${to}`)) sendMail(sender, to, subject, text)
}

/** Security warnings are never dropped: over the rate limit, the action itself fails. */
const sendWarning = (to: string, subject: MailText, text: MailText) => {
  rateLimits.emailsToOne.consume(`warnings ${to}`)
  sendMail('recipient', to, subject, text)
}

export function sendPasswordResetEmail(user: UserRecord, email: string, host: Host) {
  sendRateLimitedMail(
    'recipient',
    email,
    mailText`Choose a new password`,
    mailText`Use this link to choose a new password. It works once and expires after an hour:
${passwordPage(user, host, 'reset', email)}

If you didn't ask for this, you can ignore this email.`,
  )
}

export function sendConfirmationEmail(user: UserRecord, email: string, host?: Host) {
  sendRateLimitedMail(
    'recipient',
    email,
    mailText`Confirm your email address`,
    mailText`Hello ${user.profile.full_name},

please confirm that this address is yours:
${pageFor(user, host, VERIFY, createMailToken('verify', user._id, email))}`,
  )
}

/** Sent to the previous address, in case somebody else changed it. */
export function sendEmailChangeWarning(user: UserRecord, email: string) {
  sendWarning(
    email,
    mailText`Your email address is about to change`,
    mailText`Hello ${user.profile.full_name},

the email address of your account is about to change. The new address takes effect as soon as it is confirmed.

If this wasn't you, choose a new password within a week. This keeps the old address and logs out all devices:
${passwordPage(user, undefined, 'keep', email)}`,
  )
}

/** Sent when a phone number can be used to log in, in case somebody else added it. */
export function sendPhoneAddedWarning(user: UserRecord, email: string, phone: string) {
  sendWarning(
    email,
    mailText`A phone number was added to your account`,
    mailText`Hello ${user.profile.full_name},

the phone number ending in ${{ ours: phone.slice(-3) }} can now be used to log in to your account.

If this wasn't you, choose a new password within a week. This removes the number and logs out all devices:
${passwordPage(user, undefined, 'keep', email)}`,
  )
}

/** Anybody who has this link can claim the prepared account. */
export const claimLink = (user: UserRecord, email: string, host?: Host) => linkTo(claimPath(user, email), host)
const claimPath = ({ _id }: UserRecord, email: string) =>
  `/claim-account/${createMailToken('claim', _id, email)}?email=${encodeURIComponent(email)}`

/** A link in an email to a user. It leads through the login, or through claiming the account if that hasn't happened yet. */
export const loginLink = (path: string, user: UserRecord, host?: Host): URL =>
  linkTo(
    withQuery(user.accountStatus === 'invited' && user.email ? claimPath(user, user.email) : '/login?mode=email', { returnTo: path }),
    user.site ?? host,
  )

interface ClaimEmailOptions {
  sender?: Sender
  /** Replaces the default text. */
  customText?: string | null
}

export function sendClaimEmail(user: UserRecord, email: string, host?: Host, { sender = 'recipient', customText }: ClaimEmailOptions = {}) {
  const withUserText =
    sender instanceof Object
      ? `${sender.profile.full_name} has prepared an account at ${SITE_NAME} for you. Open this link to claim it:`
      : null
  const withoutUserText = `An account at ${SITE_NAME} has been prepared for you. Open this link to claim it:`
  sendRateLimitedMail(
    sender,
    email,
    mailText`An account is waiting for you`,
    mailText`Hello ${user.profile.full_name},

${customText ? { ours: customText } : { theirs: withUserText, ours: withoutUserText }}
${claimLink(user, email, host)}`,
  )
}

/** The deployment's texts for people whom members have recruited. They come from the configuration, never from the client. */
const { pledge: recruitTexts } = APP_CONFIG.public

interface Recruit {
  email?: string
  phone?: string
  account?: UserRecord
}

/** Tells a person by email or SMS that a member has recruited them. */
export function notifyRecruit(member: UserRecord, cause: string | null | undefined, { email, phone, account }: Recruit) {
  const customText = account ? recruitTexts?.already_recruit_sms_override : recruitTexts?.failed_recruit_sms_override
  const path = `/u/${member._id}`
  const link = account ? loginLink(path, account) : linkTo(path, member.site)
  const memberName = { theirs: member.profile.full_name, ours: 'Somebody' }
  const causeName = { theirs: cause && `"${cause}"`, ours: 'something here' }
  const text = customText
    ? mailText`${{ ours: customText }}\n${link}`
    : mailText`${memberName} has told us that you are taking part in ${causeName}. You can find each other here:\n${link}`
  if (email) return sendRateLimitedMail(member, email, mailText`You are taking part in ${{ theirs: cause, ours: 'something' }}`, text)
  if (!phone || !canSendSms()) return
  rateLimits.smsToRecruit.consume(`${currentCaller()} ${phone}`)
  sendSms(member, phone, text)
}

export const sendRecruitClaimEmail = (user: UserRecord, email: string, host?: Host) =>
  sendClaimEmail(user, email, host, { customText: recruitTexts?.new_recruit_sms_override })
