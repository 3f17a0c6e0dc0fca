import type { ProductOfferFragment } from 'qv-core/graphql/user/generated/fragments'
import type { FormInputProps } from '../form/formSchema'
import { notBuiltYet } from '../generic/NotBuiltYet'
import type { Group } from '../group/group'

interface GroupProps {
  group: Pick<Group, '_id'>
}

interface CheckoutProps extends GroupProps {
  product?: Pick<ProductOfferFragment, '_id'> | null
  quantity: number
}
export const Checkout = notBuiltYet<CheckoutProps>('Checkout')
export const ShoppingCartModal = notBuiltYet<{ groupId: string }>('Tickets')
export const TicketViewer = notBuiltYet<{ orderId?: string; groupId?: string }>('Your tickets')
export const ManageMembership = notBuiltYet<GroupProps>('Your membership')
export const OrderHistory = notBuiltYet('Your purchases')

export const GroupPaymentsPanel = notBuiltYet<{ groupId: string }>('Edit Tickets')
export const ConnectedAccountSuccess = notBuiltYet<GroupProps>('Merchant account')
export const ConnectedAccountRefresh = notBuiltYet('Merchant account')

export const ClaimTicketPage = notBuiltYet('Claim your ticket')

/** An input of forms. */
export const GroupShoppingProductsInput = notBuiltYet<FormInputProps>('Tickets')
