const HOUR = 60 * 60 * 1000
const DAY = 24 * HOUR

interface DatedMessage {
  created?: string | null
  author?: { _id: string } | null
}

export interface ThreadEntry<Message> {
  message: Message
  /** The date stands above it. */
  hasDivider: boolean
  /** First and last of what one person says in one go: it has its name and time above it, and the face below. */
  beginsRun: boolean
  endsRun: boolean
}

const timeOf = ({ created }: DatedMessage) => new Date(created ?? 0).getTime()
/** Dates are texts that sort by themselves. */
const byDate = (one: DatedMessage, other: DatedMessage) => ((one.created ?? '') < (other.created ?? '') ? -1 : 1)

/**
 * The messages as they stand below each other, the newest last. After a day of silence the date stands between two, and
 * after an hour of it the same person begins anew.
 */
export function layOutMessages<Message extends DatedMessage>(messages: readonly Message[]): ThreadEntry<Message>[] {
  const sorted = messages.toSorted(byDate)
  const silenceBefore = sorted.map((message, index) => (index > 0 ? timeOf(message) - timeOf(sorted[index - 1]) : 0))
  const beginsRun = sorted.map(
    ({ author }, index) => index === 0 || silenceBefore[index] > HOUR || sorted[index - 1].author?._id !== author?._id,
  )
  return sorted.map((message, index) => ({
    message,
    hasDivider: silenceBefore[index] > DAY,
    beginsRun: beginsRun[index],
    endsRun: beginsRun[index + 1] ?? true,
  }))
}

const CHUNK = 20

/**
 * Cuts a long conversation into pieces that are drawn or not as a whole. Where a piece has begun it begins for good, so
 * that messages above and below leave it as it is.
 */
export function splitIntoChunks<Entry extends { message: { _id: string } }>(entries: readonly Entry[], beginnings: Set<string>): Entry[][] {
  const chunks: Entry[][] = []
  for (const entry of entries) {
    const { _id } = entry.message
    const chunk = chunks.at(-1)
    if (chunk && chunk.length < CHUNK && !beginnings.has(_id)) chunk.push(entry)
    else {
      beginnings.add(_id)
      chunks.push([entry])
    }
  }
  return chunks
}
