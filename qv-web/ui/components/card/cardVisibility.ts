import { GroupAction } from 'qv-core/graphql/generated/schemaTypes'
import { GroupCardSubtype } from '../event/eventTypes'
import { CARD_DYNAMIC, CARD_EVENT } from './cardTypes'
import type { ContentCard, getAliasedGroup } from './contentCard'

type Group = NonNullable<ReturnType<typeof getAliasedGroup>>

const isGroupAdmin = (group: Group) => Boolean(group.currentUserIsAdmin && group.currentUserIsDirectAdmin)
const allows = ({ groupActionsAllowed }: Group, action: GroupAction) => groupActionsAllowed?.includes(action) ?? false

/** Hidden if there is nothing to buy, or if the viewer has already bought it and isn't an admin. */
const hidesCart = (group: Group | null | undefined) =>
  !group?.products?.length || group.subtype !== CARD_EVENT || (allows(group, GroupAction.ViewPurchasedProducts) && !isGroupAdmin(group))

/** Whether a card would be empty for this viewer. */
export const isCardHidden = ({ type, subtype, reference }: ContentCard): boolean =>
  type === CARD_DYNAMIC && subtype === GroupCardSubtype.GroupShoppingCard && hidesCart(reference?.groupSource)
