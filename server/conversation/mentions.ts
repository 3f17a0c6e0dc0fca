import { groups, memberships } from '../store/records'
import { participants, type ThreadRecord } from './threadRecords'

/** The ids of people mentioned in a text, which the editor writes as `[name](qv:userMention:id)`. */
export const mentionsIn = (text: string) =>
  [...text.replaceAll('\\', '').matchAll(/\]\(qv:userMention:([\w-]+)\)/g)].map((match) => match[1] as string)

/** The ids of the mentioned people, including everybody for whom the mentions "all" and "admins" stand. */
export function peopleMentionedIn(text: string, thread: ThreadRecord): Set<string> {
  return new Set(
    mentionsIn(text).flatMap((id) => {
      if (id === 'MENTION_ALL') return participants.list({ thread: thread._id }).map(({ user }) => user)
      if (id !== 'MENTION_ADMINS') return id
      return memberships.list({ group: groups.get(thread.group)?._id ?? '', standing: 'admin' }).map(({ user }) => user)
    }),
  )
}
