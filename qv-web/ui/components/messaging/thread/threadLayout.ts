const DAY = 24 * 60 * 60 * 1000

interface DatedMessage {
  created?: string | null
  author?: { _id: string } | null
}

export interface ThreadEntry<Message> {
  message: Message
  /** The date stands above it. */
  hasDivider: boolean
  /** The first of what one person says in one go: it has the name above it. */
  beginsRun: boolean
}

const timeOf = ({ created }: DatedMessage) => new Date(created ?? 0).getTime()
/** Dates are texts that sort by themselves. */
const byDate = (one: DatedMessage, other: DatedMessage) => ((one.created ?? '') < (other.created ?? '') ? -1 : 1)

/** The messages as they stand below each other, the newest last. After a day of silence the date stands between two. */
export function layOutMessages<Message extends DatedMessage>(messages: readonly Message[]): ThreadEntry<Message>[] {
  const sorted = messages.toSorted(byDate)
  return sorted.map((message, index) => {
    const above = sorted[index - 1]
    const hasDivider = above !== undefined && timeOf(message) - timeOf(above) > DAY
    return { message, hasDivider, beginsRun: hasDivider || !above || above.author?._id !== message.author?._id }
  })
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
