import { marks } from '../card/marks'
import { saleOf } from '../commerce/sale'
import { type MessageRecord, participants, peopleOfPair, type ThreadRecord, threads } from '../conversation/thread'
import { groups, pair, type UserRecord, users } from '../records'
import { administersGroup, groupsAbove, needsApproval } from './groups'
import { areApart, isHero, isSilent, reaches } from './people'
import { isSuperAdmin, type Viewer } from './viewer'

const peopleIn = (thread: string) => users.getAll(participants.list({ thread }).map(({ user }) => user))

/** A hero talks where its guardian reads along and nobody comes in by himself, or where everybody reaches it. */
function isForHero(hero: UserRecord, thread: string): boolean {
  const group = groups.get(threads.get(thread)?.group)
  const isWatched = (!group || needsApproval(group)) && participants.get(pair(thread, hero.guardian ?? '')) !== undefined
  return isWatched || peopleIn(thread).every((person) => reaches(person, hero))
}

export const takesPart = (viewer: Viewer, thread: string) =>
  viewer !== undefined && participants.get(pair(thread, viewer._id)) !== undefined && (!isHero(viewer) || isForHero(viewer, thread))

/**
 * The link to a conversation leads nobody to somebody from whom he has parted, nor to a hero whom he doesn't reach, also while it
 * stands aside until its guardian is back.
 */
function leadsTogether(viewer: Viewer, thread: string) {
  const people = peopleIn(thread)
  const ids = people.map(({ _id }) => _id)
  // A blocked participant could come in under another name, and read the messages that are hidden from them.
  if (marks.first({ kind: 'block', user: ids, target: ids })) return false
  return people.every((person) => (viewer ? reaches(viewer, person) : !isHero(person)))
}

/** Whether the link to a conversation lets the viewer in. */
export function isThreadOpenToJoin(viewer: Viewer, { _id, threadType, group: groupId }: ThreadRecord): boolean {
  if (threadType === 'DIRECT_MESSAGE' || isHero(viewer)) return false
  const group = groups.get(groupId)
  if (!group) return groupId === null && leadsTogether(viewer, _id)
  const { protectionLevel, groupChatroom } = group.settings
  if (!groupChatroom || protectionLevel === 'private' || needsApproval(group)) return false
  if (threadType === 'OFFICIAL_GROUP_ADMIN_CHAT' || saleOf(viewer, group).hasProducts) return false
  // Who joins becomes a member, and that may have to be paid for above.
  return groupsAbove(group).every((above) => {
    const { sells, owns } = saleOf(viewer, above)
    return !sells || owns
  })
}

/** What is said among several reaches everybody, but for two who are apart, and goes with an account that others close. */
export function hears(viewer: Viewer, { author }: MessageRecord): boolean {
  const speaker = users.get(author)
  return !speaker || !isSilent(viewer, speaker)
}

/** Reads what others reported of a conversation. */
export function keepsThread(viewer: Viewer, thread: ThreadRecord | undefined): boolean {
  const group = groups.get(thread?.group)
  return group ? administersGroup(viewer, group) : isSuperAdmin(viewer)
}

export function writesInto(viewer: Viewer, thread: ThreadRecord): boolean {
  if (!viewer || !takesPart(viewer, thread._id)) return false
  return !users.getAll(peopleOfPair(thread)).some((person) => areApart(viewer, person))
}
