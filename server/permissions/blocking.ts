import { participants, type ThreadRecord } from '../conversation/threadRecords'
import { type CardRecord, type GroupRecord, groups, memberships, pairId, type UserRecord, users } from '../store/records'
import { groupOfCard, isCardAdmin } from './cards'
import { isGroupAdmin, isGroupMember, needsApproval } from './groups'
import { areBlocked, areChildAndStranger, canActFor } from './people'
import type { Viewer } from './viewer'

/** Where somebody is named. */
export interface Place {
  card?: CardRecord
  group?: GroupRecord
  thread?: ThreadRecord
}

const areParticipants = (thread: ThreadRecord, people: UserRecord[]) =>
  people.every(({ _id }) => participants.get(pairId(thread._id, _id)) !== undefined)

/** Not by following the other while everybody could come in. */
const wasApproved = (group: GroupRecord, person: UserRecord) =>
  isGroupMember(person, group) && !memberships.get(pairId(group._id, person._id))?.walkedIn

/**
 * Whether a place keeps somebody from the viewer because one of the two has blocked the other. They go on seeing each other in what
 * both belong to, but for a group into which anybody can come after the other. Who looks after the place or the person still has to.
 */
export function isHiddenByBlock(viewer: Viewer, person: UserRecord, { card, thread, group }: Place = {}): boolean {
  if (!viewer || !areBlocked(viewer, person) || canActFor(viewer, person)) return false
  const around = group ?? groups.get(thread?.group) ?? (card && groupOfCard(card))
  if ((around && isGroupAdmin(viewer, around)) || (card && isCardAdmin(viewer, card))) return false
  if (around) return !needsApproval(around) || !wasApproved(around, viewer) || !wasApproved(around, person)
  return !thread || !areParticipants(thread, [viewer, person])
}

/** The same for who is known by his id, and of a hero for strangers. */
export function isHiddenAt(viewer: Viewer, id: string, place: Place): boolean {
  const person = users.get(id)
  return person !== undefined && (isHiddenByBlock(viewer, person, place) || areChildAndStranger(viewer, person))
}
