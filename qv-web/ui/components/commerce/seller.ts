import type { OrderedProductFragment, TicketFragment } from 'qv-core/graphql/user/generated/fragments'
import type { Seller } from './ShopItem'

type SoldProduct = Pick<OrderedProductFragment, 'formerSeller'> & { reference?: { __typename?: string } | null }

export const asGroup = <Reference extends { __typename?: string }>(reference: Reference | null | undefined) =>
  reference?.__typename === 'Group' ? (reference as Extract<Reference, { __typename?: 'Group' }>) : undefined

/** The event that a ticket is for; undefined if it has been deleted. */
export const eventOf = (ticket: Pick<TicketFragment, 'product'> | null | undefined) => asGroup(ticket?.product?.reference)

/** The group that sold a product. If the group has been deleted, only its former name is known. */
export function sellerOf(product: SoldProduct | null | undefined): Seller | undefined {
  const group = asGroup(product?.reference)
  if (group || !product) return group
  return { profile: { full_name: product.formerSeller }, isDeleted: true }
}
