import { updateScoresFor } from '../card/votes'
import { cancelSubscriptions } from '../commerce/closeShop'
import { cancelOpenOrders } from '../commerce/fulfilment'
import { updateCommentCountsFor } from '../conversation/commentRecords'
import { hasEnded } from '../event/eventLists'
import { closeCodesKnownTo, reopenCodesKnownTo } from '../group/removeMember'
import { activeAdministratorsOf, isOnlyAdministrator } from '../group/standing'
import { escapeMarkdown } from '../input/plainText'
import { deliver } from '../notification/notify'
import { groupsOf } from '../permissions'
import { isHero, type UserRecord, users } from '../store/records'

/** A group that loses its only administrator would go on selling memberships, and nobody would know. */
function notifyOfLostAdministrator(person: string) {
  for (const group of groupsOf(person, ['admin'])) {
    if (!isOnlyAdministrator(group, person) || hasEnded(group)) continue
    const notice = {
      target: { collection: 'GROUP', id: group._id },
      body: `**${escapeMarkdown(group.profile.full_name)}** no longer has an active administrator. Please choose another one.`,
      link: `/g/${group._id}`,
      key: group._id,
    } as const
    for (const admin of activeAdministratorsOf(group)) deliver(admin, 'adminAnnouncement', null, notice)
  }
}

/** The server doesn't delete accounts: the "Delete" button for heroes deactivates them too. */
export function deactivateAccount(person: UserRecord, closedBy: string) {
  const { _id } = person
  if (closedBy !== _id && !isHero(person)) closeCodesKnownTo(person)
  users.update(_id, { accountStatus: 'inactive', closedBy, sessionsFrom: Date.now() + 1 })
  notifyOfLostAdministrator(_id)
  cancelSubscriptions(_id)
  cancelOpenOrders(_id)
  updateCommentCountsFor(_id)
  updateScoresFor(_id)
}

/** If the account was suspended, everything that the person has written becomes visible again. */
export function reactivateAccount({ _id }: UserRecord): UserRecord {
  const person = users.update(_id, { accountStatus: 'active', closedBy: null })
  reopenCodesKnownTo(person)
  updateCommentCountsFor(_id)
  updateScoresFor(_id)
  return person
}
