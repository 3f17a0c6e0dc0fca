import { cardHref } from '../card/card'
import { cardRoles, cards, groups, memberships, pairId } from '../store/records'
import type { NotificationRecord, Target } from './notificationRecords'
import { actionLink } from './templates'

/** Whether the link needs a group or card that was deleted. */
const isBrokenLink = ({ collection, id }: Target, link: string) =>
  collection === 'GROUP'
    ? !groups.get(id) && /^(custom:|\/g\/)/.test(link)
    : collection === 'CONTENT_CARD' && !cards.get(id) && link.startsWith('custom:')

/** Where a notification leads now. Once a request was answered or withdrawn, the link no longer contains the data for its buttons. */
export function currentLink({ notificationType, messageDetails, target, actor, user }: NotificationRecord): string | null | undefined {
  const link = messageDetails.cta?.link
  if (target && link && isBrokenLink(target, link)) return '/notifications'
  if (!target || !link?.startsWith('custom:')) return link
  if (notificationType === 'cardAccessRequest') {
    const card = cards.get(target.id)
    const currentRole = card && cardRoles.get(pairId(card._id, actor ?? ''))?.role
    return currentRole && (currentRole === 'admin' || !link.includes('"role":"admin"')) ? cardHref(card) : link
  }
  if (notificationType !== 'groupAccessRequest' && notificationType !== 'groupInviteRequest') return link

  const isRequest = notificationType === 'groupAccessRequest'
  const standing = memberships.get(pairId(target.id, (isRequest ? actor : user) ?? ''))?.standing
  if (standing === (isRequest ? 'requested' : 'invited')) return link
  return standing === 'member' || standing === 'admin' ? actionLink(notificationType, { approved: true }) : `/g/${target.id}`
}
