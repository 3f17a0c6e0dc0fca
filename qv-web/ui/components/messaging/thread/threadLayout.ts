const DAY = 24 * 60 * 60 * 1000

interface DatedMessage {
  created?: string | null
  author?: { _id: string } | null
}

export interface ThreadEntry<Message> {
  message: Message
  /** The date is shown above this message. */
  hasDivider: boolean
  /** The first of several consecutive messages by one author, which shows their name. */
  beginsRun: boolean
}

const timeOf = ({ created }: DatedMessage) => new Date(created ?? 0).getTime()
/** ISO dates can be compared as strings. */
const byDate = (one: DatedMessage, other: DatedMessage) => ((one.created ?? '') < (other.created ?? '') ? -1 : 1)

/** Sorts messages from old to new, and marks those that show a date (after a gap of a day) or a name above. */
export function layOutMessages<Message extends DatedMessage>(messages: readonly Message[]): ThreadEntry<Message>[] {
  const sorted = messages.toSorted(byDate)
  return sorted.map((message, index) => {
    const above = sorted[index - 1]
    const hasDivider = above !== undefined && timeOf(message) - timeOf(above) > DAY
    return { message, hasDivider, beginsRun: hasDivider || !above || above.author?._id !== message.author?._id }
  })
}

const CHUNK_SIZE = 20

/**
 * Splits a long conversation into chunks, which are rendered or skipped as a whole. `chunkStarts` remembers the first message of each, so
 * that messages added at either end don't change the other chunks.
 */
export function splitIntoChunks<Entry extends { message: { _id: string } }>(
  entries: readonly Entry[],
  chunkStarts: Set<string>,
): Entry[][] {
  const chunks: Entry[][] = []
  for (const entry of entries) {
    const { _id } = entry.message
    const chunk = chunks.at(-1)
    if (chunk && chunk.length < CHUNK_SIZE && !chunkStarts.has(_id)) chunk.push(entry)
    else {
      chunkStarts.add(_id)
      chunks.push([entry])
    }
  }
  return chunks
}
