import { note } from './log'
import { carry } from './outside/carriers'
import { settings } from './settings'
import { Collection, type Stored } from './store/collection'
import { afterCommit } from './store/database'
import { moment } from './store/moment'

interface Letter extends Stored {
  kind: keyof typeof carry
  to: string
  subject: string | null
  text: string
  sent: string
  /** When to bring it to its reader; nothing for a letter that stays in the outbox. */
  due?: number | null
  tries?: number
}
export const letters = new Collection<Letter>('outbox', { to: 'to', sent: 'sent', due: 'due' })

const MINUTE = 60_000
/** How long a letter waits after each try that failed. A text message mostly brings a code, which is soon too old. */
const PAUSES = { mail: [1, 10, 60, 360, 1440], sms: [0.5, 2, 5] }
const AT_ONCE = 5

let isOpen = false
const onTheirWay = new Map<string, Promise<void>>()

/** Keeps a letter until it has arrived. It goes with what has caused it: not at all when that is taken back. */
export function post(letter: Pick<Letter, 'kind' | 'to' | 'subject' | 'text'>) {
  const leaves = isOpen && settings[letter.kind] !== undefined
  letters.insert({ ...letter, sent: moment(), due: leaves ? Date.now() : null })
  if (leaves) afterCommit(bringDue)
}

async function bring({ _id, kind, to, subject, text, tries = 0 }: Letter) {
  try {
    await carry[kind]({ to, subject, text })
    letters.remove(_id)
  } catch (error) {
    const pause = PAUSES[kind][tries]
    const due = Date.now() + (pause ?? 0) * MINUTE
    if (pause) letters.update(_id, { tries: tries + 1, due })
    else letters.remove(_id)
    const fate = pause ? `is tried again at ${new Date(due).toISOString()}` : 'has been given up'
    note(`A letter to ${to} ${fate}: ${(error as Error).message}`)
  }
}

/** The newest first: somebody waits for his link, while a letter to all members may take its time. */
function bringDue() {
  while (isOpen && onTheirWay.size < AT_ONCE) {
    const due = letters.select('WHERE due <= ? ORDER BY due DESC LIMIT ?', [Date.now(), AT_ONCE])
    const next = due.find(({ _id }) => !onTheirWay.has(_id))
    if (!next) return
    const way = bring(next).finally(() => {
      onTheirWay.delete(next._id)
      bringDue()
    })
    onTheirWay.set(next._id, way)
  }
}

/** From now on letters leave this machine, those of an earlier start that still wait included. */
export function openPost() {
  isOpen = true
  bringDue()
  setInterval(bringDue, MINUTE / 2).unref()
}

/** Ends when no letter is under way. */
export async function closePost() {
  isOpen = false
  await Promise.all(onTheirWay.values())
}
