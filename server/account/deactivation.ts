import { cancelSubscriptions } from '../commerce/closeShop'
import { updateCommentCountsFor } from '../conversation/commentRecords'
import { type UserRecord, users } from '../store/records'

/** The server doesn't delete accounts: the "Delete" button for heroes deactivates them too. */
export function deactivateAccount({ _id }: UserRecord, closedBy: string) {
  users.update(_id, { accountStatus: 'inactive', closedBy, sessionsFrom: Date.now() + 1 })
  cancelSubscriptions(_id)
  updateCommentCountsFor(_id)
}

/** If the account was suspended, everything that the person has written becomes visible again. */
export function reactivateAccount({ _id }: UserRecord): UserRecord {
  const person = users.update(_id, { accountStatus: 'active', closedBy: null })
  updateCommentCountsFor(_id)
  return person
}
