import { marks } from '../card/marks'
import { saleStatusOf } from '../commerce/saleStatus'
import { directParticipants, type MessageRecord, participants, type ThreadRecord, threads } from '../conversation/threadRecords'
import { groups, pairId, type UserRecord, users } from '../store/records'
import { groupsAbove, isGroupAdmin, needsApproval } from './groups'
import { areMutuallyHidden, canContact, isContentHidden, isHero } from './people'
import { isSuperAdmin, type Viewer } from './viewer'

const peopleIn = (thread: string) => users.getAll(participants.list({ thread }).map(({ user }) => user))

/** A hero talks where its guardian reads along and nobody comes in by himself, or where everybody reaches it. */
function isSafeForHero(hero: UserRecord, thread: string): boolean {
  const group = groups.get(threads.get(thread)?.group)
  const isWatched = (!group || needsApproval(group)) && participants.get(pairId(thread, hero.guardian ?? '')) !== undefined
  return isWatched || peopleIn(thread).every((person) => canContact(person, hero))
}

export const isParticipant = (viewer: Viewer, thread: string) =>
  viewer !== undefined && participants.get(pairId(thread, viewer._id)) !== undefined && (!isHero(viewer) || isSafeForHero(viewer, thread))

/**
 * The link to a conversation leads nobody to somebody from whom he has parted, nor to a hero whom he doesn't reach, also while it
 * stands aside until its guardian is back.
 */
function canMeetParticipants(viewer: Viewer, thread: string) {
  const people = peopleIn(thread)
  const ids = people.map(({ _id }) => _id)
  // A blocked participant could come in under another name, and read the messages that are hidden from them.
  if (marks.first({ kind: 'block', user: ids, target: ids })) return false
  return people.every((person) => (viewer ? canContact(viewer, person) : !isHero(person)))
}

/** Whether the link to a conversation lets the viewer in. */
export function isThreadOpenToJoin(viewer: Viewer, { _id, threadType, group: groupId }: ThreadRecord): boolean {
  if (threadType === 'DIRECT_MESSAGE' || isHero(viewer)) return false
  const group = groups.get(groupId)
  if (!group) return groupId === null && canMeetParticipants(viewer, _id)
  const { protectionLevel, groupChatroom } = group.settings
  if (!groupChatroom || protectionLevel === 'private' || needsApproval(group)) return false
  if (threadType === 'OFFICIAL_GROUP_ADMIN_CHAT' || saleStatusOf(viewer, group).hasProducts) return false
  // Who joins becomes a member, and that may have to be paid for above.
  return groupsAbove(group).every((above) => {
    const { isSelling, hasPurchase } = saleStatusOf(viewer, above)
    return !isSelling || hasPurchase
  })
}

/** What is said among several reaches everybody, but for two who are apart, and goes with an account that others close. */
export function canReadMessage(viewer: Viewer, { author }: MessageRecord): boolean {
  const speaker = users.get(author)
  return !speaker || !isContentHidden(viewer, speaker)
}

/** Reads what others reported of a conversation. */
export function canModerateThread(viewer: Viewer, thread: ThreadRecord | undefined): boolean {
  const group = groups.get(thread?.group)
  return group ? isGroupAdmin(viewer, group) : isSuperAdmin(viewer)
}

export function canWriteIn(viewer: Viewer, thread: ThreadRecord): boolean {
  if (!viewer || !isParticipant(viewer, thread._id)) return false
  return !users.getAll(directParticipants(thread)).some((person) => areMutuallyHidden(viewer, person))
}
