import type { MessageThreadFragment } from 'qv-core/graphql/message/generated/fragments'
import { compact } from 'qv-core/utilities/objects'

type Participant = NonNullable<MessageThreadFragment['participants']>[number]
export type ThreadUser = NonNullable<Participant['user']>
export type ThreadSummary = Pick<MessageThreadFragment, 'participants' | 'totalParticipants' | 'displayName' | 'displayIcon' | 'group'>

/** What stands for a conversation: its own name and picture, or those of the other person. */
export interface ThreadLook {
  name: string
  picture?: string | null
}

/** Everybody in the conversation but the reader. */
export const getOtherPeople = ({ participants }: Pick<ThreadSummary, 'participants'>, userId?: string): ThreadUser[] =>
  compact((participants ?? []).map(({ user }) => user)).filter(({ _id }) => _id !== userId)

/** In lists a name that somebody gave to a conversation of two stands before the person's own. */
export function getThreadLook(thread: ThreadSummary, userId?: string): ThreadLook {
  const others = getOtherPeople(thread, userId)
  const person = others.length === 1 && !thread.displayName ? others[0].profile : undefined
  return {
    name: (person ? person.full_name : thread.displayName) ?? '',
    picture: thread.group?.profile?.picture || (person ? person.picture : thread.displayIcon),
  }
}

/** Above the conversation itself two people see each other's names. */
export function getThreadHeader(thread: ThreadSummary, userId?: string): ThreadLook & { memberCount?: number } {
  const { group, displayName, displayIcon, participants, totalParticipants } = thread
  const others = getOtherPeople(thread, userId)
  const person = others.length === 1 && !group ? others[0].profile : undefined
  const count = totalParticipants ?? participants?.length ?? 0
  return {
    name: person?.full_name || displayName || group?.profile?.full_name || '',
    picture: group ? group.profile?.picture : person ? person.picture : displayIcon,
    memberCount: count > 2 ? count : undefined,
  }
}

export const isParticipant = ({ participants }: Pick<ThreadSummary, 'participants'>, userId: string) =>
  participants?.some(({ user }) => user?._id === userId) ?? false

export const hasUnreadMessages = ({ participants }: Pick<ThreadSummary, 'participants'>, userId: string) =>
  participants?.some((participant) => participant.user?._id === userId && participant.hasUnreadMessages) ?? false
