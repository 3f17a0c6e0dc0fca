import { formatTimeAgo } from 'qv-core/utilities/timeAgo'

/** "5m ago", "2 month ago", or the given words for what was written just now. */
export function formatCommentAge(publish: Date, justNow: string): string {
  const age = formatTimeAgo(publish, justNow)
  return age === justNow ? age : `${age.replace('mo', ' month')} ago`
}
