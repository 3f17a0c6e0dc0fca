import { APP_CONFIG } from 'qv-core/config/appConfig'
import { withQuery } from 'qv-core/config/urls'
import { currentCaller } from '../http/caller'
import { rateLimits } from '../limits/rateLimits'
import { canSendSms, isQuestEdition, linkTo, mailText, type Sender, sendMail, sendSms } from '../mail/sendMail'
import { settings } from '../settings'
import { SITE_NAME } from '../siteName'
import type { UserRecord } from '../store/records'
import { createMailToken, createUndoToken, type ReadToken } from './mailTokens'

type Host = string | null | undefined

const PASSWORD = { main: '/reset/password/', quest: '/sfl/reset-password/' }
const VERIFY = { main: '/verify-email/', quest: '/verify-guardian/' }

/**
 * A link to the page of the main or the quest edition. If the request didn't name a `host`, guardians and heroes get the quest edition's
 * page.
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
 * For emails that anybody can trigger, also to other people's addresses. Emails that the recipient requested are counted separately, so
 * that emails from others can't use up their limit.
 */
export const sendRateLimitedMail: typeof sendMail = (sender, to, subject, text) => {
  const kind = sender === 'recipient' ? 'own' : 'others'
  rateLimits.emails.consume(currentCaller())
  rateLimits.emailsToOne.consume(`${currentCaller()} ${kind} ${to}`)
  if (rateLimits.emailsToOneFromAll.tryConsume(`${kind} ${to}`)) sendMail(sender, to, subject, text)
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

/** Sent instead of a reset link if the address is unconfirmed: a stranger may have added it to the account. */
export const sendPhoneLoginEmail = (email: string) =>
  sendRateLimitedMail(
    'recipient',
    email,
    mailText`Please log in with a code by SMS`,
    mailText`This email address hasn't been confirmed, so you can't use it to choose a new password yet. Please log in with a code by SMS, and confirm the address first.

If you didn't ask for this, you can ignore this email.`,
  )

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

/** Whether the phone number is the only confirmed way to log in. Always false while the server can't send SMS. */
export const isPhoneAccount = ({ phone, isVerified }: UserRecord) => Boolean(phone && !isVerified && canSendSms())

/**
 * Warns the user before another email address, phone number or first password can be used to log in: somebody else may have added it at an
 * unlocked device. The warning has a link that undoes this change and all later ones. If the rate limit for warnings is exceeded, this
 * throws, and the change isn't made. `isProven` means that the user has entered their password to replace the phone number. The old number
 * then gets no link, because the phone may have been lost.
 */
export function sendLoginChangeWarning(user: UserRecord, change: string, isProven = false) {
  const { email, phone, isVerified, password } = user
  const isBySms = isPhoneAccount(user)
  // An unconfirmed address may have been mistyped. Its link requires the password, so that a stranger can't get into the account.
  const to = isBySms ? phone : isVerified || password ? email : null
  if (!to) return
  const limit = isBySms ? rateLimits.smsFromAll : rateLimits.emailsToOne
  limit.consume(`warnings ${to}`)
  if (isBySms && isProven) return sendSms('recipient', to, mailText`${{ safeText: change }}.`)
  if (isBySms) {
    const { token, days } = createUndoToken(user, { phone: to })
    const text = mailText`${{ safeText: change }}. If this wasn't you, choose a new password within ${{ safeText: `${days}` }} days. This undoes it and logs out all devices: ${pageFor(user, undefined, PASSWORD, token)}`
    return sendSms('recipient', to, text)
  }
  const { token, days } = createUndoToken(user, { email: to }, isVerified ? null : password)
  const advice = isVerified
    ? `choose a new password within ${days} days.`
    : `open this link within ${days} days. Where it asks for a new password, enter the one that you have now.`
  sendMail(
    'recipient',
    to,
    mailText`${{ safeText: change }}`,
    mailText`Hello ${user.profile.full_name},

${{ safeText: change }}.

If this wasn't you, ${{ safeText: advice }} This undoes the change and logs out all devices:
${passwordPage(user, undefined, to, token)}`,
  )
}

/**
 * Sent when a user wants to undo a change, but the old email address or phone number belongs to a newer account by now. The person who
 * receives the link decides which account keeps it.
 */
export function sendTransferLink({ user, email, phone, before, password, expires }: ReadToken) {
  const token = createMailToken('keep', user._id, email, { phone, before, password, expires, isTransfer: true })
  const question = mailText`The account of ${user.profile.full_name} had this ${{ safeText: email ? 'email address' : 'phone number' }} before it was changed. If it is yours, choose a new password for it: the account that has it now will lose it. Otherwise you can ignore this message.
${email ? passwordPage(user, undefined, email, token) : pageFor(user, undefined, PASSWORD, token)}`
  if (email) sendMail('recipient', email, mailText`Which account should have this address?`, question)
  else if (phone) sendSms('recipient', phone, question)
}

/**
 * Sent to an address that was removed by the undo link in a warning. If the owner had added the address, somebody else must have opened
 * that link, and can read the messages to the owner's previous address or number.
 */
export const sendAddressRemovedEmail = (email: string) =>
  sendMail(
    'recipient',
    email,
    mailText`Your email address was removed`,
    mailText`This email address can no longer be used to log in to your account. Somebody has opened the link that was sent to your previous address or phone number when you added this one.

If this wasn't you, please ask the administrators of ${SITE_NAME} for help.`,
  )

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
  rateLimits.smsToRecruit.consume(`${currentCaller()} ${phone}`)
  sendSms(member, phone, text)
}

export const sendRecruitClaimEmail = (user: UserRecord, email: string, host?: Host) =>
  sendClaimEmail(user, email, host, { customText: recruitTexts?.new_recruit_sms_override })
