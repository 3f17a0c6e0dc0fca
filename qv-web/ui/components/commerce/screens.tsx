import type { FormInputProps } from '../form/formSchema'
import { lazyScreen } from '../generic/lazyScreen'
import { notBuiltYet } from '../generic/NotBuiltYet'
import type { Group } from '../group/group'

interface GroupProps {
  group: Pick<Group, '_id'>
}

export const Checkout = lazyScreen(() => import('./checkout/Checkout'))
export const ShoppingCartModal = lazyScreen(() => import('./ShoppingCartModal'))
export const TicketViewer = lazyScreen(() => import('./tickets/TicketViewer'))
export const ManageMembership = lazyScreen(() => import('./membership/ManageMembership'))
export const OrderHistory = lazyScreen(() => import('./orders/OrderHistory'))

export const GroupPaymentsPanel = notBuiltYet<{ groupId: string }>('Edit Tickets')
export const ConnectedAccountSuccess = notBuiltYet<GroupProps>('Merchant account')
export const ConnectedAccountRefresh = notBuiltYet('Merchant account')

export const ClaimTicketPage = lazyScreen(() => import('../../pages/claimTicket/ClaimTicketPage'))

/** An input of forms. */
export const GroupShoppingProductsInput = notBuiltYet<FormInputProps>('Tickets')
