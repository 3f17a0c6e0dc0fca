import { APP_CONFIG } from 'qv-core/config/appConfig'
import { withQuery } from 'qv-core/config/urls'
import { currentCaller } from '../http/caller'
import { rateLimits } from '../limits/rateLimits'
import { canSendSms, isQuestEdition, linkTo, mailText, type Sender, sendMail, sendSms } from '../mail/sendMail'
import { settings } from '../settings'
import { SITE_NAME } from '../siteName'
import { isHero, type UserRecord, users } from '../store/records'
import { createMailToken } from './mailTokens'

type Host = string | null | undefined

const PASSWORD = { main: '/reset/password/', quest: '/sfl/reset-password/' }
const VERIFY = { main: '/verify-email/', quest: '/verify-guardian/' }

/**
 * A link to the page of the main or the quest edition. If the request didn't name a `host`, guardians and heroes get the quest edition's
 * page, and so does everybody if this server only has that edition.
 */
function pageFor({ type, profile }: UserRecord, host: Host, pages: typeof PASSWORD, token: string): URL {
  const isQuestInstance = settings.questUrl === settings.rootUrl
  const site = host || (type === 'guardian' || profile.simple || isQuestInstance ? 'sfl' : undefined)
  return linkTo(pages[isQuestEdition(site) ? 'quest' : 'main'] + token, site)
}

/** The link contains the email address, so that the login form is already filled in after the password was changed. */
function passwordPage(user: UserRecord, host: Host, email: string, token: string): URL {
  const page = pageFor(user, host, PASSWORD, token)
  page.searchParams.set('email', email)
  return page
}

/**
 * Rate limits emails that anybody can trigger, also to other people's addresses. Returns false if the email must be dropped silently.
 * Emails that the recipient requested are counted per account, so that neither emails from others nor an account that had the address
 * before can use up the limit.
 */
export function limitMail(sender: Sender, to: string): boolean {
  const key = `${sender === 'recipient' ? users.first({ email: to })?._id : 'others'} ${to}`
  rateLimits.emails.consume(currentCaller())
  rateLimits.emailsToOne.consume(`${currentCaller()} ${key}`)
  return rateLimits.emailsToOneFromAll.tryConsume(key)
}

export const sendRateLimitedMail: typeof sendMail = (sender, to, subject, text) => {
  if (limitMail(sender, to)) sendMail(sender, to, subject, text)
}

export function sendPasswordResetEmail(user: UserRecord, email: string, host: Host) {
  sendRateLimitedMail(
    'recipient',
    email,
    mailText`Choose a new password`,
    mailText`Use this link to choose a new password. It works once and expires after an hour:
${passwordPage(user, host, email, createMailToken('reset', user._id, email))}

If you didn't ask for this, you can ignore this email.`,
  )
}

/** Sent instead of a reset link to the unconfirmed address of an account with a phone number: a stranger may have added the address. */
export const sendPhoneLoginEmail = (email: string) =>
  sendRateLimitedMail(
    'recipient',
    email,
    mailText`Please log in with a code by SMS`,
    mailText`This email address hasn't been confirmed, so you can't use it to choose a new password yet. Please log in with a code by SMS, and confirm the address first.

If you don't have an account yet, you can sign up with this address.

If you didn't ask for this, you can ignore this email.`,
  )

export function sendConfirmationEmail(user: UserRecord, email: string, host?: Host) {
  sendRateLimitedMail(
    'recipient',
    email,
    mailText`Confirm your email address`,
    mailText`Hello ${user.profile.full_name},

Please confirm that this address is yours.${{ safeText: user.isVerified ? ' Until then, log in with your previous address.' : '' }}
${pageFor(user, host, VERIFY, createMailToken('verify', user._id, email))}`,
  )
}

/** Whether the phone number is the only confirmed way to log in. Always false while the server can't send SMS. */
export const isPhoneAccount = ({ phone, isVerified }: UserRecord) => Boolean(phone && !isVerified && canSendSms())

/**
 * Tells users that how they log in has changed: at their confirmed email address, or by SMS if they have none. The link restores this
 * address or number for a week, in case somebody else knows the password or was at an unlocked device.
 */
export function sendLoginChangeWarning(user: UserRecord, change: string) {
  const { _id, email, phone, isVerified } = user
  if (phone && isPhoneAccount(user)) {
    rateLimits.codesToOneFromAll.consume(`${phone} warnings`)
    const link = linkTo(`/reset/phone/${createMailToken('keepPhone', _id, phone)}`)
    sendSms('recipient', phone, mailText`${{ safeText: change }}. Not you? Undo it within a week: ${link}`, rateLimits.smsWarnings)
  }
  if (!email || !isVerified) return
  rateLimits.emailsToOne.consume(`warnings ${email}`)
  sendMail(
    'recipient',
    email,
    mailText`${{ safeText: change }}`,
    mailText`Hello ${user.profile.full_name},

${{ safeText: change }}.

If this wasn't you, choose a new password within a week. This undoes the change and logs out all devices:
${passwordPage(user, undefined, email, createMailToken('keep', _id, email))}`,
  )
}

export const sendPhoneRemovedEmail = (email: string, phone: string) =>
  sendMail(
    'recipient',
    email,
    mailText`Your phone number was removed`,
    mailText`The phone number ending in ${{ safeText: phone.slice(-3) }} can no longer be used to log in to your account. It was added less than a week before your password was reset, so it might have been somebody else's.

If it is yours, you can add it again.`,
  )

/** Anybody who has this link can claim the prepared account. */
export const claimLink = (user: UserRecord, email: string, host?: Host) => linkTo(claimPath(user, email), host)
const claimPath = ({ _id }: UserRecord, email: string) =>
  `/claim-account/${createMailToken('claim', _id, email)}?email=${encodeURIComponent(email)}`

/** A link in an email to a page that requires a login. The user first logs in, or claims the account if they haven't done so yet. */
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

${customText ? { safeText: customText } : { userText: withUserText, safeText: withoutUserText }}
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
  const memberName = { userText: member.profile.full_name, safeText: 'Somebody' }
  const causeName = { userText: cause && `"${cause}"`, safeText: 'something here' }
  const text = customText
    ? mailText`${{ safeText: customText }}\n${link}`
    : mailText`${memberName} has told us that you are taking part in ${causeName}. You can find each other here:\n${link}`
  if (email) return sendRateLimitedMail(member, email, mailText`You are taking part in ${{ userText: cause, safeText: 'something' }}`, text)
  if (!phone || !canSendSms()) return
  rateLimits.sms.consume(currentCaller())
  rateLimits.emailsToOne.consume(`${currentCaller()} ${phone}`)
  sendSms(member, phone, text)
}

/** A child isn't named, because emails from a child don't reach strangers. */
export const sendRecruitClaimEmail = (member: UserRecord, user: UserRecord, email: string, host?: Host) =>
  sendClaimEmail(user, email, host, { sender: isHero(member) ? 'recipient' : member, customText: recruitTexts?.new_recruit_sms_override })
