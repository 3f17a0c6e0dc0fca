import { cancelSubscriptions } from '../commerce/closeShop'
import { updateCommentCountsFor } from '../conversation/commentRecords'
import { closeCodesKnownTo, reopenCodesKnownTo } from '../group/removeMember'
import { isHero, type UserRecord, users } from '../store/records'

/** The server doesn't delete accounts: the "Delete" button for heroes deactivates them too. */
export function deactivateAccount(person: UserRecord, closedBy: string) {
  const { _id } = person
  if (closedBy !== _id && !isHero(person)) closeCodesKnownTo(person)
  users.update(_id, { accountStatus: 'inactive', closedBy, sessionsFrom: Date.now() + 1 })
  cancelSubscriptions(_id)
  updateCommentCountsFor(_id)
}

/** If the account was suspended, everything that the person has written becomes visible again. */
export function reactivateAccount({ _id }: UserRecord): UserRecord {
  const person = users.update(_id, { accountStatus: 'active', closedBy: null })
  reopenCodesKnownTo(person)
  updateCommentCountsFor(_id)
  return person
}
