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
  /** The person who writes, where it isn't the town. */
  writer?: string | null
  sent: string
  /** When to bring it to its reader; nothing for a letter that stays in the outbox. */
  due?: number | null
  tries?: number
}
export const outbox = new Collection<OutgoingMessage>('outbox', { to: 'to', sent: 'sent', due: 'due', kind: 'kind' }, [['kind', 'due']])

/** When letters are due that were waiting while the town was copied. The town itself has sent them since. */
export const ON_HOLD = Number.MAX_SAFE_INTEGER

const MINUTE = 60_000
const HOUR = 60 * MINUTE
const HOURS_OF_WEEK = 168
/** The minutes that a letter waits after each try that was refused. A text message mostly brings a code, which is soon too old. */
const RETRY_DELAYS = { mail: [1, 10, ...Array<number>(HOURS_OF_WEEK).fill(60)], sms: [0.5, 2, 5] }
const MAX_CONCURRENT = 5
/** The minutes of the longest rest of a mail service that takes nothing. */
const MAX_BACKOFF = 5

let isRunning = false

/** Mail and SMS have a road each, so that neither holds up the other. */
const inProgress = { mail: new Map<string, Promise<void>>(), sms: new Map<string, Promise<void>>() }
/** How often the mail service has failed since it last took or judged a letter. */
const NO_OUTAGE = { failures: 0, since: 0, retryAt: 0 }
let outage = NO_OUTAGE
/** Whom a letter didn't reach is named once, until one does. */
const reportedRecipients = new Set<string>()
let loggedAt = 0

/** Keeps a letter until it has arrived. It goes with what has caused it: not at all when that is taken back. */
export function queueMessage(message: Pick<OutgoingMessage, 'kind' | 'to' | 'subject' | 'text' | 'writer'>) {
  const leaves = isRunning && settings[message.kind] !== undefined
  outbox.insert({ ...message, sent: timestamp(), due: leaves ? Date.now() : null })
  if (leaves) afterCommit(() => deliverDue(message.kind))
}

type DeliveryError = Error & { permanent?: boolean; command?: string }

/** Whether the service has looked at the letter. Before that, none would have fared better. */
const wasChecked = ({ command = '' }: DeliveryError) => /RCPT|DATA/.test(command)

/** Some services say for good that they have taken enough for today, or that we may not send through them yet. */
const isPermanent = (error: DeliveryError) =>
  error.permanent === true && wasChecked(error) && !/quota|limit|too many|relay/i.test(error.message)

/** Codes such as 4.1.2 and 4.2.2 are about an address or its mailbox, and tell nothing of the service. */
const isAboutRecipient = ({ message }: DeliveryError) => /\b4\.[12]\.\d/.test(message)

const countWaiting = () => outbox.count({ kind: 'mail' }, { sql: 'due < ?', values: [ON_HOLD] })

function logOutage() {
  if (Date.now() - loggedAt < HOUR) return
  loggedAt = Date.now()
  logInfo(`The mail service isn't accepting emails at the moment. Emails in the queue: ${countWaiting()}.`)
}

/** After several failures one letter at a time finds out whether the others can follow. */
function outageAfterFailure(): typeof outage {
  const failures = outage.failures + 1
  const rest = failures < MAX_CONCURRENT ? 0 : Math.min(2 ** (failures - MAX_CONCURRENT), MAX_BACKOFF)
  if (rest) logOutage()
  return { failures, since: outage.since || Date.now(), retryAt: rest && Date.now() + rest * MINUTE }
}

const tryToSend = async ({ kind, ...message }: OutgoingMessage): Promise<DeliveryError | undefined> => {
  try {
    await transports[kind](message)
  } catch (error) {
    return error as DeliveryError
  }
}

/** A letter may wait for days: its writer may have been shut out since, or blocked by its reader. */
function isNoLongerWanted({ kind, to, writer }: OutgoingMessage) {
  const person = users.get(writer)
  const reader = users.first(kind === 'mail' ? { email: to.toLowerCase() } : { phone: to })
  return person !== undefined && (isSuspended(person) || (reader !== undefined && isContentHidden(reader, person)))
}

async function deliverMessage(message: OutgoingMessage) {
  const { _id, kind, to, tries = 0 } = message
  if (isNoLongerWanted(message)) return void outbox.remove(_id)
  const delay = RETRY_DELAYS[kind][tries]
  // Written down before it leaves: where the disk is full, it would go out again and again.
  outbox.update(_id, { tries: tries + 1, due: Date.now() + (delay ?? 1) * MINUTE })
  const failure = await tryToSend(message)
  const isKept = failure !== undefined && !isPermanent(failure)
  const isUntried = isKept && kind === 'mail' && !wasChecked(failure)
  if (kind === 'mail') outage = isKept && !isAboutRecipient(failure) ? outageAfterFailure() : NO_OUTAGE
  if (isUntried) outbox.update(_id, { tries, due: Date.now() + Math.min(outage.failures, MAX_BACKOFF) * MINUTE })
  if (isUntried || (isKept && delay)) {
    if (!reportedRecipients.has(to)) logInfo(`A message to ${to} will be retried: ${failure.message}`)
    reportedRecipients.add(to)
    return
  }
  if (failure) logInfo(`A message to ${to} could not be delivered: ${failure.message}`)
  reportedRecipients.delete(to)
  outbox.remove(_id)
}

/**
 * The newest first: somebody waits for his link, while a letter to all members may take its time. While the service takes
 * nothing, another one each time, so that no letter that it can't stomach stands before all others.
 */
function deliverDue(kind: Kind) {
  const leaving = inProgress[kind]
  const { retryAt } = kind === 'mail' ? outage : NO_OUTAGE
  const places = retryAt === 0 ? MAX_CONCURRENT : retryAt <= Date.now() ? 1 : 0
  const order = retryAt === 0 ? 'DESC' : 'ASC'
  while (isRunning && settings[kind] && leaving.size < places) {
    const due = outbox.select(`WHERE kind = ? AND due <= ? ORDER BY due ${order} LIMIT ?`, [kind, Date.now(), MAX_CONCURRENT])
    const next = due.find(({ _id }) => !leaving.has(_id))
    if (!next) return
    const way = deliverMessage(next).then(
      () => {
        leaving.delete(next._id)
        deliverDue(kind)
      },
      (error: unknown) => {
        // What can't be written now is tried again with the next round.
        leaving.delete(next._id)
        logError('A letter', error)
      },
    )
    leaving.set(next._id, way)
  }
}

const deliverAllDue = () => {
  deliverDue('mail')
  deliverDue('sms')
}

/** Letters that were waiting when the town was copied go out once its owner says so. */
function releaseOnHold() {
  const held = outbox.list({ due: ON_HOLD })
  if (held.length === 0 || !settings.mail) return
  if (!settings.sendsWaiting)
    return logInfo(
      `Messages in the queue when this backup was made: ${held.length}. They may have been delivered since. To send them, start the server once with SEND_WAITING=yes.`,
    )
  transaction(() => {
    for (const { _id } of held) outbox.update(_id, { due: Date.now() })
  })
}

/** From now on letters leave this machine, those of an earlier start that still wait included. */
export function startDelivery() {
  isRunning = true
  outage = NO_OUTAGE
  releaseOnHold()
  deliverAllDue()
  setInterval(deliverAllDue, MINUTE / 2).unref()
}

/** Ends when no letter is under way. */
export async function stopDelivery() {
  isRunning = false
  await Promise.all([...inProgress.mail.values(), ...inProgress.sms.values()])
}

/** Whether letters are waiting, and the service has taken none for an hour. */
export const isMailStuck = () => outage.since > 0 && Date.now() - outage.since > HOUR && countWaiting() > 0
