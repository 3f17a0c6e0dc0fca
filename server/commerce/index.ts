// The shop requests payments from a `PaymentService` and reads the records that the service writes. Orders, tickets and memberships follow
// these records. If the server has an account at a real payment service (`hostedPayments.ts`), webhooks say which record has changed, and
// the server fetches the current state of this record. Otherwise a local instance simulates payments (`simulatedPayments.ts`): the page
// `/payments` ends the month of a subscription, and the card 4000000000000002 is always declined.

import { type AllFields, fromRecord, type Resolvers, withoutTransaction } from '../api/context'
import { listen } from '../api/events'
import { ensure } from '../errors'
import { filterValues } from '../input/withoutNulls'
import { baseUrlFor } from '../mail/sendMail'
import { canFindGroup, canViewMembership, isGroupAdmin, type Viewer } from '../permissions'
import { whySalesAreOff } from '../settings'
import { groups, users } from '../store/records'
import { placeOrder } from './checkout'
import { checkCoupon } from './coupons'
import './fulfilment'
import { orders, type TicketRecord, tickets } from './order'
import { isActive, merchantOf, paymentIntents } from './paymentRecords'
import { payments } from './payments'
import { type ProductRecord, products, productsOf } from './product'
import { addProduct, getSellingGroup, setProducts } from './products'
import { walletResolvers } from './savedCards'
import { subscriptionResolvers } from './subscriptionResolvers'
import { claimTicket, findClaimableTicket, offerTicket } from './tickets'

/** Whether the viewer has the ticket or has bought it. Others may know its id, which is printed on it, or have a used link. */
const isOwnTicket = (viewer: Viewer, { owner, purchaser }: TicketRecord) => [owner, purchaser].includes(viewer?._id ?? '')

const shopResolvers: Resolvers = {
  Query: {
    getProductsForGroup(_, { groupId }, { viewer }) {
      const group = groups.get(groupId)
      return group && canFindGroup(viewer, group) ? productsOf(group) : []
    },
    getProduct(_, { _id }, { viewer }) {
      const product = products.get(_id)
      const group = groups.get(product?.group)
      return group && canFindGroup(viewer, group) ? product : null
    },
    validateCoupon: (_, { input }) => checkCoupon(products.get(input?.productId), input?.couponCode ?? ''),

    getOrdersForLoggedInUser: (_, { statuses }, { viewer }) =>
      viewer ? orders.list({ user: viewer._id, status: filterValues(statuses) }, { order: '-created' }) : [],
    getOrdersForUserForGroup: (_, { groupId, status }, { viewer }) =>
      viewer ? orders.list({ user: viewer._id, group: groupId, status: status ?? 'succeeded' }, { order: '-created' }) : [],
    getOrder(_, { _id }, { viewer }) {
      const order = orders.get(_id)
      return viewer && order?.user === viewer._id ? order : null
    },

    getProductInstancesForUserForGroup: (_, { groupId }, { viewer }) => (viewer ? tickets.list({ owner: viewer._id, group: groupId }) : []),
    getProductInstance(_, { productInstanceId, token }) {
      const ticket = tickets.get(productInstanceId)
      return ticket && { ...ticket, isOffered: findClaimableTicket(productInstanceId, token ?? '') !== undefined }
    },
    validateProductInstanceToken: (_, { productInstanceId, token }) => findClaimableTicket(productInstanceId, token) !== undefined,
  },

  Mutation: {
    createProduct: (_, { input }, { user }) => addProduct(user, getSellingGroup(user, input.fulfillment?.groupId), input),
    updateProducts(_, { inputs, upsert, groupId, ...editBase }, { user }) {
      const sent = inputs.filter((input) => input !== null && input !== undefined)
      ensure(upsert || sent.every(({ productId }) => productId), 'This group has no such product.')
      return setProducts(user, getSellingGroup(user, groupId ?? products.get(sent[0]?.productId)?.group), sent, editBase)
    },
    deleteProduct(_, { productId }, { user }) {
      const product = products.get(productId)
      getSellingGroup(user, product?.group)
      products.update(productId, { isWithdrawn: true })
      return true
    },

    createOrder: withoutTransaction(async (_, { input, allowDuplicatePurchases }, { viewer }) =>
      placeOrder(viewer, input, allowDuplicatePurchases !== false),
    ),
    generateTicketClaimLink: (_, { input, host }, { user }) => input.map((entry) => offerTicket(user, entry, host)),
    claimProductInstance: (_, { productInstanceId, token }, { user }) =>
      claimTicket(user, { ticketId: productInstanceId, transferToken: token }),

    onboardGroupConnectedAccount: withoutTransaction(async (_, { input: { groupId, email, country }, host }, { user }) => {
      const group = getSellingGroup(user, groupId)
      const obstacle = whySalesAreOff()
      ensure(!obstacle, obstacle ?? '')
      return payments.merchantPage(await payments.saveMerchant(group._id, { email, country }), baseUrlFor(host))
    }),
    generateConnectedAccountLoginLink: withoutTransaction(async (_, { groupId }, { user }) => {
      const merchant = merchantOf(getSellingGroup(user, groupId)._id)
      ensure(merchant && isActive(merchant), 'Please set up the merchant account first.')
      return payments.merchantPage(merchant, baseUrlFor(null))
    }),
  },

  Subscription: {
    orderUpdated: {
      subscribe(_, { orderId, userId }, context) {
        ensure(!userId || userId === context.user._id, 'These orders belong to somebody else.')
        const isOwn = (id: string) => orders.get(id)?.user === context.viewer?._id
        return listen('orderUpdated', (updated) => (!orderId || updated.orderId === orderId) && isOwn(updated.orderId))
      },
      resolve: ({ orderId }: { orderId: string }) => orders.get(orderId),
    },
  },

  Group: {
    products: productsOf,
    ticketsSold: (group, _, { viewer }) => (isGroupAdmin(viewer, group) ? tickets.count({ group: group._id }) : null),
  },
  Product: {
    ...fromRecord(['_id', 'name', 'description', 'price', 'currency', 'type', 'created', 'updated', 'formerSeller']),
    /** Only the group's admins can see its discount codes. */
    coupons({ group: groupId, coupons }, _, { viewer }) {
      const group = groups.get(groupId)
      return group && isGroupAdmin(viewer, group) ? coupons : null
    },
    fulfillment: ({ group }) => ({ groupId: group, role: 'member' }),
    reference({ group: groupId, isOffered }: ProductRecord & { isOffered?: boolean }) {
      const group = groups.get(groupId)
      return group ? { __typename: 'Group', ...group, openedBy: isOffered ? 'ticket' : undefined } : null
    },
    createdBy({ createdBy, group: groupId }, _, { viewer }) {
      const [person, group] = [users.get(createdBy), groups.get(groupId)]
      return person && group && canViewMembership(viewer, person, group) ? person : null
    },
  } satisfies AllFields<'Product'>,
  CustomerOrder: {
    products: ({ purchaseRequests }) => products.getAll(purchaseRequests.map(({ product }) => product)),
    productInstances: ({ _id }) => tickets.list({ order: _id }),
    paymentIntent: ({ paymentIntent }) => paymentIntents.get(paymentIntent),
  },
  PurchaseRequest: {
    product: ({ product }) => products.get(product),
  },
  PaymentIntent: { id: ({ _id }) => _id },
  ProductInstance: {
    ...fromRecord(['_id']),
    transferToken: ({ _id, owner, transferToken }, _, { viewer }) =>
      viewer?._id === owner && findClaimableTicket(_id, transferToken) ? transferToken : null,
    order: ({ order, purchaser }, _, { viewer }) => (viewer?._id === purchaser ? orders.get(order) : null),
    product({ product: productId, isOffered }: TicketRecord & { isOffered?: boolean }) {
      const product = products.get(productId)
      return product && { ...product, isOffered }
    },
    owner: (ticket, _, { viewer }) => (isOwnTicket(viewer, ticket) ? users.get(ticket.owner) : null),
    purchaser: (ticket: TicketRecord & { isOffered?: boolean }, _, { viewer }) =>
      ticket.isOffered || isOwnTicket(viewer, ticket) ? users.get(ticket.purchaser) : null,
  } satisfies AllFields<'ProductInstance'>,
}

export const commerceResolvers = [shopResolvers, walletResolvers, subscriptionResolvers]
