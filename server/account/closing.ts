import { endSubscriptions } from '../commerce/closeShop'
import { countCommentsOf } from '../conversation/comment'
import { type UserRecord, users } from '../records'

export function closeAccount({ _id }: UserRecord, closedBy: string) {
  users.update(_id, { accountStatus: 'inactive', closedBy, sessionsFrom: Date.now() + 1 })
  endSubscriptions(_id)
  countCommentsOf(_id)
}

/** Everything that the person wrote is there again. */
export function reopenAccount({ _id }: UserRecord): UserRecord {
  const person = users.update(_id, { accountStatus: 'active', closedBy: null })
  countCommentsOf(_id)
  return person
}
