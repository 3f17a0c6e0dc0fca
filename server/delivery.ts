import { logError, note } from './log'
import { carry } from './outside/carriers'
import { isShut, users } from './records'
import { isSilent } from './rights'
import { settings } from './settings'
import { Collection, type Stored } from './store/collection'
import { afterCommit, transaction } from './store/database'
import { moment } from './store/moment'

type Kind = keyof typeof carry

interface Letter extends Stored {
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
export const letters = new Collection<Letter>('outbox', { to: 'to', sent: 'sent', due: 'due', kind: 'kind' }, [['kind', 'due']])

/** When letters are due that were waiting while the town was copied. The town itself has sent them since. */
export const HELD = Number.MAX_SAFE_INTEGER

const MINUTE = 60_000
const HOUR = 60 * MINUTE
const HOURS_OF_WEEK = 168
/** The minutes that a letter waits after each try that was refused. A text message mostly brings a code, which is soon too old. */
const PAUSES = { mail: [1, 10, ...Array<number>(HOURS_OF_WEEK).fill(60)], sms: [0.5, 2, 5] }
const AT_ONCE = 5
/** The minutes of the longest rest of a mail service that takes nothing. */
const LONGEST_REST = 5

let isOpen = false

/** Mail and SMS have a road each, so that neither holds up the other. */
const onTheirWay = { mail: new Map<string, Promise<void>>(), sms: new Map<string, Promise<void>>() }
/** How often the mail service has failed since it last took or judged a letter. */
const noTrouble = { failures: 0, since: 0, restsUntil: 0 }
let trouble = noTrouble
/** Whom a letter didn't reach is named once, until one does. */
const unreached = new Set<string>()
let toldAt = 0

/** Keeps a letter until it has arrived. It goes with what has caused it: not at all when that is taken back. */
export function post(letter: Pick<Letter, 'kind' | 'to' | 'subject' | 'text' | 'writer'>) {
  const leaves = isOpen && settings[letter.kind] !== undefined
  letters.insert({ ...letter, sent: moment(), due: leaves ? Date.now() : null })
  if (leaves) afterCommit(() => bringDue(letter.kind))
}

type Refusal = Error & { permanent?: boolean; command?: string }

/** Whether the service has looked at the letter. Before that, none would have fared better. */
const isJudged = ({ command = '' }: Refusal) => /RCPT|DATA/.test(command)

/** Some services say for good that they have taken enough for today, or that we may not send through them yet. */
const isForGood = (refusal: Refusal) =>
  refusal.permanent === true && isJudged(refusal) && !/quota|limit|too many|relay/i.test(refusal.message)

/** Codes such as 4.1.2 and 4.2.2 are about an address or its mailbox, and tell nothing of the service. */
const isAboutReader = ({ message }: Refusal) => /\b4\.[12]\.\d/.test(message)

const waiting = () => letters.count({ kind: 'mail' }, { sql: 'due < ?', values: [HELD] })

function tellOfRest() {
  if (Date.now() - toldAt < HOUR) return
  toldAt = Date.now()
  note(`The mail service takes no letters for now. Waiting until it does: ${waiting()}.`)
}

/** After several failures one letter at a time finds out whether the others can follow. */
function afterFailure(): typeof trouble {
  const failures = trouble.failures + 1
  const rest = failures < AT_ONCE ? 0 : Math.min(2 ** (failures - AT_ONCE), LONGEST_REST)
  if (rest) tellOfRest()
  return { failures, since: trouble.since || Date.now(), restsUntil: rest && Date.now() + rest * MINUTE }
}

const failureOf = async ({ kind, ...letter }: Letter): Promise<Refusal | undefined> => {
  try {
    await carry[kind](letter)
  } catch (error) {
    return error as Refusal
  }
}

/** A letter may wait for days: its writer may have been shut out since, or blocked by its reader. */
function isUnwanted({ kind, to, writer }: Letter) {
  const person = users.get(writer)
  const reader = users.first(kind === 'mail' ? { email: to.toLowerCase() } : { phone: to })
  return person !== undefined && (isShut(person) || (reader !== undefined && isSilent(reader, person)))
}

async function bring(letter: Letter) {
  const { _id, kind, to, tries = 0 } = letter
  if (isUnwanted(letter)) return void letters.remove(_id)
  const pause = PAUSES[kind][tries]
  // Written down before it leaves: where the disk is full, it would go out again and again.
  letters.update(_id, { tries: tries + 1, due: Date.now() + (pause ?? 1) * MINUTE })
  const failure = await failureOf(letter)
  const isKept = failure !== undefined && !isForGood(failure)
  const isUntried = isKept && kind === 'mail' && !isJudged(failure)
  if (kind === 'mail') trouble = isKept && !isAboutReader(failure) ? afterFailure() : noTrouble
  if (isUntried) letters.update(_id, { tries, due: Date.now() + Math.min(trouble.failures, LONGEST_REST) * MINUTE })
  if (isUntried || (isKept && pause)) {
    if (!unreached.has(to)) note(`A letter to ${to} is waiting: ${failure.message}`)
    unreached.add(to)
    return
  }
  if (failure) note(`A letter to ${to} has been given up: ${failure.message}`)
  unreached.delete(to)
  letters.remove(_id)
}

/**
 * The newest first: somebody waits for his link, while a letter to all members may take its time. While the service takes
 * nothing, another one each time, so that no letter that it can't stomach stands before all others.
 */
function bringDue(kind: Kind) {
  const leaving = onTheirWay[kind]
  const { restsUntil } = kind === 'mail' ? trouble : noTrouble
  const places = restsUntil === 0 ? AT_ONCE : restsUntil <= Date.now() ? 1 : 0
  const order = restsUntil === 0 ? 'DESC' : 'ASC'
  while (isOpen && settings[kind] && leaving.size < places) {
    const due = letters.select(`WHERE kind = ? AND due <= ? ORDER BY due ${order} LIMIT ?`, [kind, Date.now(), AT_ONCE])
    const next = due.find(({ _id }) => !leaving.has(_id))
    if (!next) return
    const way = bring(next).then(
      () => {
        leaving.delete(next._id)
        bringDue(kind)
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

const bringAll = () => {
  bringDue('mail')
  bringDue('sms')
}

/** Letters that were waiting when the town was copied go out once its owner says so. */
function releaseHeld() {
  const held = letters.list({ due: HELD })
  if (held.length === 0 || !settings.mail) return
  if (!settings.sendsWaiting)
    return note(
      `Letters that were waiting when this copy was made: ${held.length}. They may have arrived since. To send them, start once with SEND_WAITING=yes.`,
    )
  transaction(() => {
    for (const { _id } of held) letters.update(_id, { due: Date.now() })
  })
}

/** From now on letters leave this machine, those of an earlier start that still wait included. */
export function openPost() {
  isOpen = true
  trouble = noTrouble
  releaseHeld()
  bringAll()
  setInterval(bringAll, MINUTE / 2).unref()
}

/** Ends when no letter is under way. */
export async function closePost() {
  isOpen = false
  await Promise.all([...onTheirWay.mail.values(), ...onTheirWay.sms.values()])
}

/** Whether letters are waiting, and the service has taken none for an hour. */
export const isMailStuck = () => trouble.since > 0 && Date.now() - trouble.since > HOUR && waiting() > 0
