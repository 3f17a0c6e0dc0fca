import { participants, type ThreadRecord } from '../conversation/threadRecords'
import { type CardRecord, type GroupRecord, groups, pairId, type UserRecord, users } from '../store/records'
import { groupOfCard, isCardAdmin } from './cards'
import { canViewMembers, isApprovedMember, isGroupAdmin, needsApproval, standingIn } from './groups'
import { areBlocked, areChildAndStranger, canActFor, hasBlocked } from './people'
import type { Viewer } from './viewer'

// A block is a mark of the kind "block", set by the mutation `flagUser`. `filterHiddenPeople` then removes both people from each other's
// results, and `isHiddenWithAuthor` in `cards.ts` hides their posts. `blockedIdsOf` in `people.ts` lists a person's blocks.

/** The card, group or conversation in which a person appears. */
export interface VisibilityScope {
  card?: CardRecord
  group?: GroupRecord
  thread?: ThreadRecord
}

const areParticipants = (thread: ThreadRecord, people: UserRecord[]) =>
  people.every(({ _id }) => participants.get(pairId(thread._id, _id)) !== undefined)

/**
 * Whether `person` is hidden from the viewer here because one of them blocked the other. Both stay visible in a closed group that approved
 * both, and in a shared conversation that belongs to no group. Admins of the card or group, and people responsible for `person`, always see
 * them. If both have blocked each other, each of them is treated as the blocked person.
 */
export function isHiddenByBlock(viewer: Viewer, person: UserRecord, { card, thread, group }: VisibilityScope = {}): boolean {
  if (!viewer || !areBlocked(viewer, person) || canActFor(viewer, person)) return false
  const enclosingGroup = group ?? groups.get(thread?.group) ?? (card && groupOfCard(card))
  if ((enclosingGroup && isGroupAdmin(viewer, enclosingGroup)) || (card && isCardAdmin(viewer, card))) return false
  const isBlocked = hasBlocked(person, viewer)
  // A blocked person would learn from the list of guests where to find the other. Hosts aren't guests, but admins of a
  // parent group can be.
  const isGuest = enclosingGroup?.subtype === 'event' && standingIn(person, enclosingGroup) !== 'admin'
  if (isBlocked && (card?.type === 'event' || isGuest)) return true
  // Admins see all members, so users can see before they join whether an admin is somebody they have blocked.
  if (!isBlocked && group && isGroupAdmin(person, group)) return false
  if (enclosingGroup)
    return !needsApproval(enclosingGroup) || !isApprovedMember(viewer, enclosingGroup) || !isApprovedMember(person, enclosingGroup)
  return !thread || !areParticipants(thread, [viewer, person])
}

/** Whether the person is hidden from the viewer here, either by a block or because one is a child and the other a stranger. */
export function isHiddenAt(viewer: Viewer, id: string, scope: VisibilityScope): boolean {
  const person = users.get(id)
  return person !== undefined && (isHiddenByBlock(viewer, person, scope) || areChildAndStranger(viewer, person))
}

/** Whether the viewer may know that the person belongs to the group. */
export const canViewMembership = (viewer: Viewer, person: UserRecord, group: GroupRecord) =>
  canActFor(viewer, person) || (canViewMembers(viewer, group) && !isHiddenByBlock(viewer, person, { group }))
