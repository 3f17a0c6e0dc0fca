import { GroupAction } from 'qv-core/graphql/generated/schemaTypes'
import { GroupCardSubtype } from '../event/eventTypes'
import { CARD_DYNAMIC, CARD_EVENT, CARD_GROUP } from './cardTypes'
import { type ContentCard, getAliasedGroup } from './contentCard'

type Group = NonNullable<ReturnType<typeof getAliasedGroup>>

const runsGroup = (group: Group) => Boolean(group.currentUserIsAdmin && group.currentUserIsDirectAdmin)
const allows = ({ groupActionsAllowed }: Group, action: GroupAction) => groupActionsAllowed?.includes(action) ?? false

/** Who has bought already needs no cart. */
const hidesCart = (group: Group | null | undefined) =>
  !group?.products?.length || group.subtype !== CARD_EVENT || (allows(group, GroupAction.ViewPurchasedProducts) && !runsGroup(group))

/** An event that sells tickets, but none to this viewer. */
const hidesEvent = (group: Group) =>
  Boolean(group.products?.length) &&
  !allows(group, GroupAction.PurchaseAccess) &&
  !runsGroup(group) &&
  !group.currentUserOwnsMembership &&
  !group.doesSellMembership

/** Whether a card has nothing to offer to its viewer. */
export function isCardHidden(card: ContentCard): boolean {
  if (card.type === CARD_DYNAMIC && card.subtype === GroupCardSubtype.GroupShoppingCard) return hidesCart(card.reference?.groupSource)
  const group = card.type === CARD_GROUP && getAliasedGroup(card)
  return group ? hidesEvent(group) : false
}
