import { participants, type ThreadRecord } from '../conversation/threadRecords'
import { type CardRecord, type GroupRecord, groups, memberships, pairId, type UserRecord, users } from '../store/records'
import { groupOfCard, isCardAdmin } from './cards'
import { isGroupAdmin, isGroupMember, needsApproval } from './groups'
import { areBlocked, areChildAndStranger, canActFor } from './people'
import type { Viewer } from './viewer'

/** Where a person is mentioned. */
export interface Place {
  card?: CardRecord
  group?: GroupRecord
  thread?: ThreadRecord
}

const areParticipants = (thread: ThreadRecord, people: UserRecord[]) =>
  people.every(({ _id }) => participants.get(pairId(thread._id, _id)) !== undefined)

/** False for people who joined an open group by themselves, perhaps to follow somebody who blocked them. */
const wasApproved = (group: GroupRecord, person: UserRecord) =>
  isGroupMember(person, group) && !memberships.get(pairId(group._id, person._id))?.walkedIn

/**
 * Whether `person` is hidden from the viewer here because one of them blocked the other. Both stay visible in a shared conversation, and in
 * a group that approved both. Admins of the place and people responsible for `person` always see them.
 */
export function isHiddenByBlock(viewer: Viewer, person: UserRecord, { card, thread, group }: Place = {}): boolean {
  if (!viewer || !areBlocked(viewer, person) || canActFor(viewer, person)) return false
  const around = group ?? groups.get(thread?.group) ?? (card && groupOfCard(card))
  if ((around && isGroupAdmin(viewer, around)) || (card && isCardAdmin(viewer, card))) return false
  if (around) return !needsApproval(around) || !wasApproved(around, viewer) || !wasApproved(around, person)
  return !thread || !areParticipants(thread, [viewer, person])
}

/** Like `isHiddenByBlock`, and also true for a child and a stranger. */
export function isHiddenAt(viewer: Viewer, id: string, place: Place): boolean {
  const person = users.get(id)
  return person !== undefined && (isHiddenByBlock(viewer, person, place) || areChildAndStranger(viewer, person))
}
