import { logError, logInfo } from '../log'
import { isContentHidden } from '../permissions'
import { settings } from '../settings'
import { Collection, type Stored } from '../store/collection'
import { afterCommit, transaction } from '../store/database'
import { isSuspended, users } from '../store/records'
import { timestamp } from '../store/timestamp'
import { transports } from './transports'

type Kind = keyof typeof transports

interface OutgoingMessage extends Stored {
  kind: Kind
  to: string
  subject: string | null
  text: string
  /** Id of the user who caused the message, unless that was the system or the recipient. */
  writer?: string | null
  /** When the message was queued. */
  sent: string
  /** When to send it next, in ms. Null if it stays in the outbox, because no transport is configured. */
  due?: number | null
  tries?: number
}
export const outbox = new Collection<OutgoingMessage>('outbox', { to: 'to', sent: 'sent', due: 'due', kind: 'kind' }, [['kind', 'due']])

/** The `due` time of messages that were queued when a backup was made. The original server has probably sent them since. */
export const ON_HOLD = Number.MAX_SAFE_INTEGER

const MINUTE = 60_000
const HOUR = 60 * MINUTE
const HOURS_OF_WEEK = 168
/** Minutes to wait after each failed attempt. SMS get few retries, because most contain a code that soon expires. */
const RETRY_DELAYS = { mail: [1, 10, ...Array<number>(HOURS_OF_WEEK).fill(60)], sms: [0.5, 2, 5] }
const MAX_CONCURRENT = 5
/** The longest pause during an outage of the mail service, in minutes. */
const MAX_BACKOFF = 5

let isRunning = false

/** Deliveries in progress. Email and SMS are sent independently, so an outage of one doesn't delay the other. */
const inProgress = { mail: new Map<string, Promise<void>>(), sms: new Map<string, Promise<void>>() }
const NO_OUTAGE = { failures: 0, since: 0, retryAt: 0 }
/** Failures of the mail service since it last accepted or rejected an email. */
let outage = NO_OUTAGE
/** Recipients whose failure was already logged. Cleared when a message to them is delivered or given up. */
const reportedRecipients = new Set<string>()
let loggedAt = 0

/** Queues a message until it is delivered. If the current transaction is rolled back, it isn't sent. */
export function queueMessage(message: Pick<OutgoingMessage, 'kind' | 'to' | 'subject' | 'text' | 'writer'>) {
  const canBeSent = isRunning && settings[message.kind] !== undefined
  outbox.insert({ ...message, sent: timestamp(), due: canBeSent ? Date.now() : null })
  if (canBeSent) afterCommit(() => deliverDue(message.kind))
}

type DeliveryError = Error & { permanent?: boolean; command?: string }

/**
 * Whether the service rejected the recipient or content of this email. Errors before that, such as a failed login, would affect any other
 * email as well.
 */
const isAboutThisEmail = ({ command = '' }: DeliveryError) => /RCPT|DATA/.test(command)

/** Some services report temporary conditions as permanent errors: a daily limit, or that we may not send through them yet. */
const isPermanent = (error: DeliveryError) =>
  error.permanent === true && isAboutThisEmail(error) && !/quota|limit|too many|relay/i.test(error.message)

/** Codes such as 4.1.2 and 4.2.2 are about a recipient's address or mailbox, not about the mail service. */
const isAboutRecipient = ({ message }: DeliveryError) => /\b4\.[12]\.\d/.test(message)

const countWaiting = () => outbox.count({ kind: 'mail' }, { sql: 'due < ?', values: [ON_HOLD] })

function logOutage() {
  if (Date.now() - loggedAt < HOUR) return
  loggedAt = Date.now()
  logInfo(`The mail service isn't accepting emails at the moment. Emails in the queue: ${countWaiting()}.`)
}

/**
 * After several failures in a row, delivery pauses for a growing time. Then one email at a time is tried until the service works again.
 */
function outageAfterFailure(): typeof outage {
  const failures = outage.failures + 1
  const pause = failures < MAX_CONCURRENT ? 0 : Math.min(2 ** (failures - MAX_CONCURRENT), MAX_BACKOFF)
  if (pause) logOutage()
  return { failures, since: outage.since || Date.now(), retryAt: pause && Date.now() + pause * MINUTE }
}

const tryToSend = async ({ kind, ...message }: OutgoingMessage): Promise<DeliveryError | undefined> => {
  try {
    await transports[kind](message)
  } catch (error) {
    return error as DeliveryError
  }
}

/** The message may have been queued for days. Since then, its sender may have been suspended or blocked. */
function isSenderBlocked({ kind, to, writer }: OutgoingMessage) {
  const sender = users.get(writer)
  const recipient = users.first(kind === 'mail' ? { email: to.toLowerCase() } : { phone: to })
  return sender !== undefined && (isSuspended(sender) || (recipient !== undefined && isContentHidden(recipient, sender)))
}

async function deliverMessage(message: OutgoingMessage) {
  const { _id, kind, to, tries = 0 } = message
  if (isSenderBlocked(message)) return void outbox.remove(_id)
  const delay = RETRY_DELAYS[kind][tries]
  // Save the attempt first: on a full disk, the message would otherwise be sent over and over.
  outbox.update(_id, { tries: tries + 1, due: Date.now() + (delay ?? 1) * MINUTE })
  const failure = await tryToSend(message)
  const canRetry = failure !== undefined && !isPermanent(failure)
  // The error isn't about this email. The service was unreachable, for example, so this doesn't count as an attempt.
  const isUntried = canRetry && kind === 'mail' && !isAboutThisEmail(failure)
  if (kind === 'mail') outage = canRetry && !isAboutRecipient(failure) ? outageAfterFailure() : NO_OUTAGE
  if (isUntried) outbox.update(_id, { tries, due: Date.now() + Math.min(outage.failures, MAX_BACKOFF) * MINUTE })
  if (isUntried || (canRetry && delay)) {
    if (!reportedRecipients.has(to)) logInfo(`A message to ${to} will be retried: ${failure.message}`)
    reportedRecipients.add(to)
    return
  }
  if (failure) logInfo(`A message to ${to} could not be delivered: ${failure.message}`)
  reportedRecipients.delete(to)
  outbox.remove(_id)
}

/**
 * The newest first: somebody may be waiting for a login link, while a message to all members has time. During an outage the oldest goes
 * first, so that one email that always fails can't block the others.
 */
function deliverDue(kind: Kind) {
  const sending = inProgress[kind]
  const { retryAt } = kind === 'mail' ? outage : NO_OUTAGE
  // No pause is longer than an hour, unless the machine's clock was ahead when it began.
  const isPaused = retryAt > Date.now() && retryAt < Date.now() + HOUR
  const maxConcurrent = retryAt === 0 ? MAX_CONCURRENT : isPaused ? 0 : 1
  const order = retryAt === 0 ? 'DESC' : 'ASC'
  while (isRunning && settings[kind] && sending.size < maxConcurrent) {
    const due = outbox.select(`WHERE kind = ? AND due <= ? ORDER BY due ${order} LIMIT ?`, [kind, Date.now(), MAX_CONCURRENT])
    const next = due.find(({ _id }) => !sending.has(_id))
    if (!next) return
    const delivery = deliverMessage(next).then(
      () => {
        sending.delete(next._id)
        deliverDue(kind)
      },
      (error: unknown) => {
        // The outbox couldn't be updated, for example because the disk is full. The message is sent again in the next round.
        sending.delete(next._id)
        logError('Delivering a message', error)
      },
    )
    sending.set(next._id, delivery)
  }
}

const deliverAllDue = () => {
  deliverDue('mail')
  deliverDue('sms')
}

/** Sends the messages that were queued when a backup was made, if the operator wants that. */
function releaseOnHold() {
  const onHold = outbox.list({ due: ON_HOLD })
  if (onHold.length === 0 || !settings.mail) return
  if (!settings.sendsWaiting)
    return logInfo(
      `Messages in the queue when this backup was made: ${onHold.length}. They may have been delivered since. To send them, start the server once with SEND_WAITING=yes.`,
    )
  transaction(() => {
    for (const { _id } of onHold) outbox.update(_id, { due: Date.now() })
  })
}

/** Starts sending, beginning with messages that were queued before a restart. */
export function startDelivery() {
  isRunning = true
  outage = NO_OUTAGE
  releaseOnHold()
  deliverAllDue()
  setInterval(deliverAllDue, MINUTE / 2).unref()
}

/** Waits for deliveries in progress. */
export async function stopDelivery() {
  isRunning = false
  await Promise.all([...inProgress.mail.values(), ...inProgress.sms.values()])
}

/** Whether emails are queued and the mail service hasn't accepted any for an hour. */
export const isMailStuck = () => outage.since > 0 && Date.now() - outage.since > HOUR && countWaiting() > 0
