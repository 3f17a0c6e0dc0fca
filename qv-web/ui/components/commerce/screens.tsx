import { lazyScreen } from '../generic/lazyScreen'

export const Checkout = lazyScreen(() => import('./checkout/Checkout'))
export const ShoppingCartModal = lazyScreen(() => import('./ShoppingCartModal'))
export const TicketViewer = lazyScreen(() => import('./tickets/TicketViewer'))
export const ManageMembership = lazyScreen(() => import('./membership/ManageMembership'))
export const OrderHistory = lazyScreen(() => import('./orders/OrderHistory'))

export const GroupPaymentsPanel = lazyScreen(() => import('./selling/GroupPaymentsPanel'))
export const ConnectedAccountSuccess = lazyScreen(() => import('./selling/ConnectedAccountSuccess'))
export const ConnectedAccountRefresh = lazyScreen(() => import('./selling/ConnectedAccountRefresh'))
/** The tickets in the form of an event, which are saved together with it. */
export const ProductList = lazyScreen(() => import('./selling/ProductList'))

/** An input for `FormGenerator`: the tickets required to join a new group. */
export const GroupShoppingProductsInput = lazyScreen(() => import('./selling/GroupShoppingProductsInput'))
