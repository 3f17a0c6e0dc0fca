import { ensure } from '../errors'
import { currentCaller } from '../http/caller'
import { isNewcomer, rateLimits } from '../limits/rateLimits'
import { canReceiveFrom } from '../permissions'
import { isLocal, readHost, settings } from '../settings'
import { type UserRecord, users } from '../store/records'
import { outbox, queueMessage } from './delivery'

/** A text that may go out in our name; only `mailText` makes one. */
export interface MailText {
  readonly text: string
  /** The same without what people have written. */
  readonly withoutUserText: string
}

/** A text is taken for what people have written, unless it is said to be ours. */
type Value = string | null | undefined | URL | { theirs?: string | null; ours: string }

/** What people have written is one line without links in our letters; a link of ours is a URL. */
export function mailText(parts: TemplateStringsArray, ...values: Value[]): MailText {
  const write = (word: (value: Exclude<Value, URL>) => string | null | undefined) =>
    String.raw({ raw: parts }, ...values.map((value) => (value instanceof URL ? value.href : oneLine(word(value) ?? ''))))
  return {
    text: write((value) => (value instanceof Object ? (value.theirs ?? value.ours) : value)),
    // "Hello Anna," becomes "Hello,".
    withoutUserText: write((value) => (value instanceof Object ? value.ours : '')).replace(/ +(?=[,.:\n]|$)/g, ''),
  }
}

const oneLine = (text: string) =>
  text
    .replace(/[\s\p{C}]+/gu, ' ')
    .replace(/:\/\/|\.(?=\p{L})/gu, '$& ')
    .slice(0, 200)

/** Who writes: one person to another, the town, or its reader himself, who has asked for the letter. */
export type Sender = UserRecord | 'town' | 'reader'

/** An account gets letters from those whose notices it gets, and none once it is closed, but for what opens it again. */
const isAccepted = (sender: Sender, reader: UserRecord | undefined) =>
  !reader || sender === 'reader' || (reader.accountStatus !== 'inactive' && (sender === 'town' || canReceiveFrom(reader, sender)))

/** Nobody who came today speaks to strangers in our name: they read only what is ours. Whoever lives here reads the same in notices. */
function textFor({ text, withoutUserText }: MailText, sender: Sender, reader: UserRecord | undefined) {
  const writer = sender === 'reader' ? reader : sender
  return writer === 'town' || reader?.isVerified || writer?.isUserSuperAdmin || !isNewcomer(writer) ? text : withoutUserText
}

const senderId = (sender: Sender) => (sender instanceof Object ? sender._id : null)

export function sendMail(sender: Sender, to: string, subject: MailText, text: MailText) {
  const reader = users.first({ email: to.toLowerCase() })
  if (!isAccepted(sender, reader)) return
  rateLimits.allEmails.consume(currentCaller())
  queueMessage({
    kind: 'mail',
    to,
    writer: senderId(sender),
    subject: textFor(subject, sender, reader),
    text: textFor(text, sender, reader),
  })
}

/** Every town has a way for its mail, not every one for text messages. */
export const canSendSms = () => isLocal() || settings.sms !== undefined

export const demandSms = () => ensure(canSendSms(), "This site can't send text messages. Please use your email address.")

export function sendSms(sender: Sender, to: string, text: MailText) {
  const reader = users.first({ phone: to })
  if (!isAccepted(sender, reader)) return
  demandSms()
  // Whoever has them sent to any number keeps nobody from his account.
  const kind = reader ? 'people' : 'others'
  rateLimits.sms.consume(`${kind} ${currentCaller()}`)
  rateLimits.allSms.consume(kind)
  queueMessage({ kind: 'sms', to, writer: senderId(sender), subject: null, text: textFor(text, sender, reader) })
}

export const messagesTo = (to: string) => outbox.list({ to }, { order: '-sent' })

/** The quest edition names itself by a word in place of its host, but for the pages that it shares. */
export const isQuestEdition = (host: string | null | undefined) =>
  host === 'sfl' || host === 'skyforge' || (host && settings.questUrl ? readHost(host) === readHost(settings.questUrl) : false)

/** Where a mailed link leads: only to a host of ours, whatever host the request names. */
export function baseUrlFor(host: string | null | undefined): string {
  if (isQuestEdition(host)) return settings.questUrl || settings.rootUrl
  const name = readHost(host ?? '')
  return settings.hosts.includes(name) ? `https://${name}` : settings.rootUrl
}

export const linkTo = (path: string, host?: string | null) => new URL(baseUrlFor(host) + path)
