import { ensure } from '../errors'
import { currentCaller } from '../http/caller'
import { isNewAccount, type RateLimiter, rateLimits } from '../limits/rateLimits'
import { canBeNotifiedBy } from '../permissions'
import { isLocal, readHost, settings } from '../settings'
import { isHero, type UserRecord, users } from '../store/records'
import { outbox, queueMessage } from './delivery'

/** The text of an email or SMS. Only `mailText` creates one. */
export interface MailText {
  readonly text: string
  /** The text without anything that users have written. */
  readonly withoutUserText: string
}

/** A string is treated as user text. `safeText` is our own text: on its own, or in place of `userText` where user text can't be sent. */
type Value = string | null | undefined | URL | { userText?: string | null; safeText: string }

/** A template tag for emails. User text is reduced to one line without links, against phishing. Only URL objects become links. */
export function mailText(parts: TemplateStringsArray, ...values: Value[]): MailText {
  const fillIn = (textOf: (value: Exclude<Value, URL>) => string | null | undefined) =>
    String.raw({ raw: parts }, ...values.map((value) => (value instanceof URL ? value.href : oneLine(textOf(value) ?? ''))))
  return {
    text: fillIn((value) => (value instanceof Object ? (value.userText ?? value.safeText) : value)),
    // Closes the gaps: "Hello Anna," becomes "Hello,".
    withoutUserText: fillIn((value) => (value instanceof Object ? value.safeText : '')).replace(/ +(?=[,.:\n]|$)/g, ''),
  }
}

const oneLine = (text: string) =>
  text
    .replace(/[\s\p{C}]+/gu, ' ')
    .replace(/:\/\/|\.(?=\p{L})/gu, '$& ')
    .slice(0, 200)

/** Who caused the message: a user, the system, or the recipient, who requested it. */
export type Sender = UserRecord | 'system' | 'recipient'

/** Users who can notify a person can also email them. Deactivated accounts only get emails that they requested, such as a login link. */
const isAccepted = (sender: Sender, recipient: UserRecord | undefined) =>
  !recipient ||
  sender === 'recipient' ||
  (recipient.accountStatus !== 'inactive' && (sender === 'system' || canBeNotifiedBy(recipient, sender)))

/** New accounts and heroes can't send text of their own, such as their name, to people without a confirmed account. */
function textFor({ text, withoutUserText }: MailText, sender: Sender, recipient: UserRecord | undefined) {
  const writer = sender === 'recipient' ? recipient : sender
  if (writer === 'system' || recipient?.isVerified || writer?.isUserSuperAdmin) return text
  return isNewAccount(writer) || isHero(writer) ? withoutUserText : text
}

const senderId = (sender: Sender) => (sender instanceof Object ? sender._id : null)

export function sendMail(sender: Sender, to: string, subject: MailText, text: MailText) {
  const recipient = users.first({ email: to.toLowerCase() })
  if (!isAccepted(sender, recipient)) return
  // Requested emails have limits of their own, which don't reveal whether the address has an account.
  if (sender !== 'recipient') rateLimits.allEmails.consume(currentCaller())
  queueMessage({
    kind: 'mail',
    to,
    writer: senderId(sender),
    subject: textFor(subject, sender, recipient),
    text: textFor(text, sender, recipient),
  })
}

/** SMS need a gateway, except on a local server, where the outbox page shows them. */
export const canSendSms = () => isLocal() || settings.sms !== undefined

export const ensureSmsAvailable = () => ensure(canSendSms(), "This site can't send text messages. Please use your email address.")

/** Each SMS costs money, so it is counted by a daily limit. By default, this depends on whether the recipient has an account. */
export function sendSms(sender: Sender, to: string, text: MailText, limiter?: RateLimiter) {
  const recipient = users.first({ phone: to })
  if (!isAccepted(sender, recipient)) return
  ensureSmsAvailable()
  const totalLimiter = limiter ?? (recipient ? rateLimits.smsToMembers : rateLimits.smsToOthers)
  totalLimiter.consume('all')
  queueMessage({ kind: 'sms', to, writer: senderId(sender), subject: null, text: textFor(text, sender, recipient) })
}

export const messagesTo = (to: string) => outbox.list({ to }, { order: '-sent' })

/** Whether the host is that of the quest edition. Pages that only the quest edition has send "sfl" or "skyforge" instead of their host. */
export const isQuestEdition = (host: string | null | undefined) =>
  host === 'sfl' || host === 'skyforge' || (host && settings.questUrl ? readHost(host) === readHost(settings.questUrl) : false)

/** The base URL of links in emails. The host comes from the request, so an unknown host is replaced by our own. */
export function baseUrlFor(host: string | null | undefined): string {
  if (isQuestEdition(host)) return settings.questUrl || settings.rootUrl
  const name = readHost(host ?? '')
  return settings.hosts.includes(name) ? `https://${name}` : settings.rootUrl
}

export const linkTo = (path: string, host?: string | null) => new URL(baseUrlFor(host) + path)
