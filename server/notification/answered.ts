import { cardHref } from '../card/card'
import { cardRoles, cards, memberships, pair } from '../records'
import type { NotificationRecord } from './notification'
import { actionLink } from './occasions'

/** Where a notice leads now: a request that was answered or taken back meanwhile has no button any more. */
export function currentLink({ notificationType, messageDetails, target, actor, user }: NotificationRecord): string | null | undefined {
  const link = messageDetails.cta?.link
  if (!target || !link?.startsWith('custom:')) return link
  if (notificationType === 'cardAccessRequest') {
    const card = cards.get(target.id)
    const held = card && cardRoles.get(pair(card._id, actor ?? ''))?.role
    return held && (held === 'admin' || !link.includes('"role":"admin"')) ? cardHref(card) : link
  }
  if (notificationType !== 'groupAccessRequest' && notificationType !== 'groupInviteRequest') return link

  const asked = notificationType === 'groupAccessRequest'
  const standing = memberships.get(pair(target.id, (asked ? actor : user) ?? ''))?.standing
  if (standing === (asked ? 'requested' : 'invited')) return link
  return standing === 'member' || standing === 'admin' ? actionLink(notificationType, { approved: true }) : `/g/${target.id}`
}
