import { formatTimeAgo } from 'qv-core/utilities/timeAgo'

/** Returns "5m ago", "2 month ago", or "justNow" for a new comment. */
export function formatCommentAge(publish: Date, justNow: string): string {
  const age = formatTimeAgo(publish, justNow)
  return age === justNow ? age : `${age.replace('mo', ' month')} ago`
}
