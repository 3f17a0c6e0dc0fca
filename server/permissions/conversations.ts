import { marks } from '../card/marks'
import { productsOf } from '../commerce/product'
import { directParticipants, type MessageRecord, participants, type ThreadRecord, threads } from '../conversation/threadRecords'
import { groups, isSuspended, pairId, type UserRecord, users } from '../store/records'
import { joinAction } from './admission'
import { isGroupAdmin, needsApproval, standingIn } from './groups'
import { areMutuallyHidden, canContact, isContentHidden, isHero, isSupervised } from './people'
import { isLinkCompromised } from './removal'
import { isSuperAdmin, type Viewer } from './viewer'

const peopleIn = (thread: string) => users.getAll(participants.list({ thread }).map(({ user }) => user))

/**
 * Whether the hero can take part in the conversation. Either their guardian has to take part too, and nobody may join without approval, or
 * all participants must be allowed to contact the hero.
 */
function isSafeForHero(hero: UserRecord, thread: string): boolean {
  const group = groups.get(threads.get(thread)?.group)
  return ((!group || needsApproval(group)) && isSupervised(hero, thread)) || peopleIn(thread).every((person) => canContact(person, hero))
}

export const isParticipant = (viewer: Viewer, thread: string) =>
  viewer !== undefined && participants.get(pairId(thread, viewer._id)) !== undefined && (!isHero(viewer) || isSafeForHero(viewer, thread))

/** Whether the viewer may meet all participants by joining with the conversation's link. Blocks and child safety can prevent it. */
function canMeetParticipants(viewer: Viewer, thread: string) {
  const people = peopleIn(thread)
  const ids = people.map(({ _id }) => _id)
  // If one participant has blocked another, either could rejoin under another name and read the other's messages.
  if (marks.first({ kind: 'block', user: ids, target: ids })) return false
  return people.every((person) => (viewer ? canContact(viewer, person) : !isHero(person)))
}

export function isThreadOpenToJoin(viewer: Viewer, { _id, threadType, group: groupId }: ThreadRecord): boolean {
  const group = groups.get(groupId)
  const standing = group && standingIn(viewer, group)
  const isMember = standing === 'admin' || standing === 'member'
  if (threadType === 'DIRECT_MESSAGE') return false
  if (viewer && isHero(viewer) && !(isMember && isSafeForHero(viewer, _id))) return false
  if (!group) return groupId === null && !isLinkCompromised(_id) && canMeetParticipants(viewer, _id)
  const { protectionLevel, groupChatroom, adminChatroom } = group.settings
  // Members who have left the chat can return, and so can admins to theirs.
  if (threadType === 'OFFICIAL_GROUP_ADMIN_CHAT') return adminChatroom === true && standing === 'admin'
  if (!groupChatroom) return false
  if (isMember) return true
  if (protectionLevel !== 'public' || productsOf(group).length > 0) return false
  // Joining the chat also makes the viewer a member of the group.
  return ['joinGroup', 'acceptInviteGroup'].includes(joinAction(viewer, group))
}

/**
 * All participants can read a message, unless its author is suspended or hidden from the viewer. In a group's chat, a block doesn't hide it
 * from the admins. Otherwise a member could block them, and write anything without their knowledge.
 */
export function canReadMessage(viewer: Viewer, { author, thread }: MessageRecord): boolean {
  const sender = users.get(author)
  if (!sender || !isContentHidden(viewer, sender)) return true
  const group = groups.get(threads.get(thread)?.group)
  return !isSuspended(sender) && group !== undefined && isGroupAdmin(viewer, group)
}

export function canModerateThread(viewer: Viewer, thread: ThreadRecord | undefined): boolean {
  const group = groups.get(thread?.group)
  return group ? isGroupAdmin(viewer, group) : isSuperAdmin(viewer)
}

export function canWriteIn(viewer: Viewer, thread: ThreadRecord): boolean {
  if (!viewer || !isParticipant(viewer, thread._id)) return false
  return !users.getAll(directParticipants(thread)).some((person) => areMutuallyHidden(viewer, person))
}
