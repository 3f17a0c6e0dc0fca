import { saleOf } from '../commerce/sale'
import { type MessageRecord, participants, peopleOfPair, type ThreadRecord, threads } from '../conversation/thread'
import { groups, pair, type UserRecord, users } from '../records'
import { administersGroup, groupsAbove, needsApproval } from './groups'
import { areApart, isHero, mayAddress, reaches } from './people'
import { isSuperAdmin, type Viewer } from './viewer'

const peopleIn = (thread: string) => users.getAll(participants.list({ thread }).map(({ user }) => user))

/** A hero talks where its guardian reads along and nobody comes in by himself, or where everybody reaches it. */
function isForHero(hero: UserRecord, thread: string): boolean {
  const group = groups.get(threads.get(thread)?.group)
  const isWatched = (!group || needsApproval(group)) && participants.get(pair(thread, hero.guardian ?? '')) !== undefined
  return isWatched || peopleIn(thread).every((person) => reaches(person, hero))
}

/** The conversation of two people is gone for both while they are apart. */
export const isBetweenParted = (thread: ThreadRecord | undefined) => {
  const [one, other] = peopleOfPair(thread)
  return one !== undefined && other !== undefined && areApart(one, other)
}

export const takesPart = (viewer: Viewer, thread: string) =>
  viewer !== undefined &&
  participants.get(pair(thread, viewer._id)) !== undefined &&
  !isBetweenParted(threads.get(thread)) &&
  (!isHero(viewer) || isForHero(viewer, thread))

/** Where several talk, those who are apart don't read each other. */
export const seesMessage = (viewer: Viewer, { thread, author }: MessageRecord) =>
  viewer !== undefined && takesPart(viewer, thread) && !areApart(viewer._id, author)

/** The link to a conversation leads nobody to a hero whom he doesn't reach. */
const hasHeroesFarFrom = (viewer: Viewer, thread: string) =>
  peopleIn(thread).some((person) => isHero(person) && takesPart(person, thread) && !mayAddress(viewer, person))

/** Whether the link to a conversation lets the viewer in. */
export function isOpenToJoin(viewer: Viewer, { _id, threadType, group: groupId }: ThreadRecord): boolean {
  if (threadType === 'DIRECT_MESSAGE' || isHero(viewer)) return false
  const group = groups.get(groupId)
  if (!group) return groupId === null && !hasHeroesFarFrom(viewer, _id)
  const { protectionLevel, approvalRequired } = group.settings
  if (protectionLevel === 'private' || protectionLevel === 'secret' || approvalRequired) return false
  if (threadType === 'OFFICIAL_GROUP_ADMIN_CHAT' || saleOf(viewer, group).hasProducts) return false
  // Who joins becomes a member, and that may have to be paid for above.
  return groupsAbove(group).every((above) => {
    const { sells, owns } = saleOf(viewer, above)
    return !sells || owns
  })
}

/** Reads what others reported of a conversation. */
export function keepsThread(viewer: Viewer, thread: ThreadRecord | undefined): boolean {
  const group = groups.get(thread?.group)
  return group ? administersGroup(viewer, group) : isSuperAdmin(viewer)
}
