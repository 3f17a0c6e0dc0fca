import { GroupAction } from 'qv-core/graphql/generated/schemaTypes'
import { type DashboardGroup, type Group, isEventGroup } from '../group'

// Whether a group sells memberships to the viewer, itself or through its parent network.

type Seller = Pick<Group, 'subtype' | 'groupActionsAllowed'>
type Maybe<Record> = Record | null | undefined

const allows = (group: Maybe<Pick<Group, 'groupActionsAllowed'>>, ...actions: GroupAction[]) =>
  actions.some((action) => group?.groupActionsAllowed?.includes(action))

export const canPurchase = (group: Maybe<Seller>) =>
  !isEventGroup(group) &&
  allows(
    group,
    GroupAction.PurchaseAccess,
    GroupAction.EditProducts,
    GroupAction.ViewPurchasedProducts,
    GroupAction.RequestToPurchaseAccess,
    GroupAction.ReactivateSubscription,
  )

type Subgroup = Pick<Group, 'groupActionsAllowed'> & { parentSubscriptions?: readonly unknown[] | null }

export const requiresParentPurchase = (group: Maybe<Subgroup>) =>
  group?.parentSubscriptions?.length !== 0 && allows(group, GroupAction.PurchaseParentAccess)

const whenParentAllows = (action: GroupAction) => (group: Maybe<Subgroup>, parent: Maybe<Pick<Group, 'groupActionsAllowed'>>) =>
  requiresParentPurchase(group) && allows(parent, action)

export const canPurchaseParent = whenParentAllows(GroupAction.PurchaseAccess)
export const canRequestParentPurchase = whenParentAllows(GroupAction.RequestToPurchaseAccess)
export const hasPendingParentRequest = whenParentAllows(GroupAction.CancelRequestJoinGroup)

/** The network whose membership the group requires. */
export type ParentNetwork = NonNullable<DashboardGroup['parentSubscriptions']>[number]

/** The membership that a group sells: preferably the subscription, otherwise the one-time membership. */
export const membershipOf = <Product extends { type?: string | null }>({ products }: { products?: readonly Product[] | null }) =>
  products?.find(({ type }) => type !== 'GROUP_MEMBERSHIP') ?? products?.[0]

/** "$12.00". Prices are in cents. */
export const priceOf = ({ price }: { price?: number | null } = {}) => `$${((price ?? 0) / 100).toFixed(2)}`

/** The price of a membership: "$12.00 per month", or "$12.00" if it is paid once. */
export const feeOf = (product: { price?: number | null; type?: string | null } = {}) =>
  `${priceOf(product)}${product.type === 'GROUP_MEMBERSHIP' ? '' : ' per month'}`

export type ParentStep = 'buy' | 'request' | 'withdraw'

/** The viewer's next step to become a member of the parent network, if the group requires it. */
export function getParentStep(group: Maybe<Subgroup>, parent: Maybe<Pick<Group, 'groupActionsAllowed'>>): ParentStep | undefined {
  if (canPurchaseParent(group, parent)) return 'buy'
  if (canRequestParentPurchase(group, parent)) return 'request'
  return hasPendingParentRequest(group, parent) ? 'withdraw' : undefined
}
