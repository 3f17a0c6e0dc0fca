import { ensure } from '../errors'
import { groupsWithout, isGroupAdmin, isHero } from '../permissions'
import type { GroupRecord, UserRecord } from '../store/records'

/** Only admins of the group from which a person was removed can let them back in. The same goes for its events and subgroups. */
export const ensureCanReadmit = (actor: UserRecord, group: GroupRecord, person: UserRecord) =>
  ensure(
    groupsWithout(person, group).every((each) => isGroupAdmin(actor, each)),
    'This person was removed from the group above this one. Only its administrators can let them in again.',
  )

/** A note for the admins who get the person's request to join, if the person was removed earlier. */
export function removalNotice(person: UserRecord, group: GroupRecord): string | null {
  const [removedFrom] = groupsWithout(person, group)
  if (!removedFrom) return null
  const name = removedFrom._id === group._id ? 'this group' : 'the group above this one'
  return `${isHero(person) ? 'They or their guardian' : 'They'} were removed from ${name} earlier.`
}
