const DAY = 24 * 60 * 60 * 1000

interface DatedMessage {
  created?: string | null
  author?: { _id: string } | null
}

const timeOf = ({ created }: DatedMessage) => new Date(created ?? 0).getTime()
/** Dates are texts that sort by themselves. */
const byDate = (one: DatedMessage, other: DatedMessage) => ((one.created ?? "") < (other.created ?? "") ? -1 : 1)

/** The messages as they stand below each other, the newest last. After a day of silence the date stands between two. */
export function layOutMessages<Message extends DatedMessage>(messages: readonly Message[]) {
  const sorted = messages.toSorted(byDate)
  return sorted.map((message, index) => {
    const above = sorted[index - 1]
    const hasDivider = above !== undefined && timeOf(message) - timeOf(above) > DAY
    const hideAuthor = above !== undefined && !hasDivider && above.author?._id === message.author?._id
    return { message, hasDivider, hideAuthor }
  })
}
