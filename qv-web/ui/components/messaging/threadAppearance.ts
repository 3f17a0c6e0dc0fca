import type { MessageThreadFragment } from 'qv-core/graphql/message/generated/fragments'
import { compact } from 'qv-core/utilities/objects'

type Participant = NonNullable<MessageThreadFragment['participants']>[number]
export type ThreadUser = NonNullable<Participant['user']>
export type ThreadSummary = Pick<MessageThreadFragment, 'participants' | 'totalParticipants' | 'displayName' | 'displayIcon' | 'group'>

/** The name and picture that represent a conversation: its own, or those of the other person. */
export interface ThreadAppearance {
  name: string
  picture?: string | null
}

/** All participants except the viewer. */
export const getOtherPeople = ({ participants }: Pick<ThreadSummary, 'participants'>, userId?: string): ThreadUser[] =>
  compact((participants ?? []).map(({ user }) => user)).filter(({ _id }) => _id !== userId)

/** The name and picture of a conversation in a list. A custom name takes precedence over the other person's name. */
export function getThreadAppearance(thread: ThreadSummary, userId?: string): ThreadAppearance {
  const others = getOtherPeople(thread, userId)
  const person = others.length === 1 && !thread.displayName ? others[0].profile : undefined
  return {
    name: (person ? person.full_name : thread.displayName) ?? '',
    picture: thread.group?.profile?.picture || (person ? person.picture : thread.displayIcon),
  }
}

/** The name and picture above the open conversation. The other person's name takes precedence over a custom one. */
export function getThreadHeader(thread: ThreadSummary, userId?: string): ThreadAppearance & { memberCount?: number } {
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
