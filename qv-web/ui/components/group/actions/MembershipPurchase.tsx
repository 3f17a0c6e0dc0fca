import { Checkout, ShoppingCartModal } from '../../commerce/screens'
import type { Group } from '../group'

/** The checkout of a group's membership, or a choice if it sells several. */
export const MembershipPurchase = ({ group }: { group: Pick<Group, '_id' | 'products'> }) =>
  (group.products?.length ?? 0) > 1 ? (
    <ShoppingCartModal groupId={group._id} isModal />
  ) : (
    <Checkout group={group} product={group.products?.[0]} quantity={1} />
  )
