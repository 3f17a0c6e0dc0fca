// The shop asks a `PaymentService` for what it needs and reads the records that the service writes; orders, tickets and
// memberships follow those records.
// With an account at a real service (`hostedPayments.ts`) a notice only says that something has changed, and how it is now
// is asked for. Without one this server plays it on a local address: `/payments` lets a subscription's month end, and the
// card 4000 0000 0000 0002 is always declined.

import { asStored, type Complete, inSteps, type Resolvers } from '../context'
import { listen } from '../events'
import { linkRoot } from '../outbox'
import { wantedOnly } from '../presentOnly'
import { groups, users } from '../records'
import { demand } from '../refusal'
import { administersGroup, findsGroup } from '../rights'
import { whyNothingIsSold } from '../settings'
import { placeOrder } from './checkout'
import { endSubscriptionsIfFree } from './closeShop'
import { checkCoupon } from './coupons'
// Orders, tickets and memberships follow their payments.
import './fulfilment'
import { orders, type TicketRecord, tickets } from './order'
import { isActive, merchantOf, paymentIntents } from './paymentRecords'
import { payments } from './payments'
import { type ProductRecord, products, productsOf } from './product'
import { addProduct, sellingGroup, setProducts } from './products'
import { walletResolvers } from './savedCards'
import { subscriptionResolvers } from './subscription'
import { claimTicket, offerTicket, openTicket } from './tickets'

const shopResolvers: Resolvers = {
  Query: {
    getProductsForGroup(_, { groupId }, { viewer }) {
      const group = groups.get(groupId)
      return group && findsGroup(viewer, group) ? productsOf(group) : []
    },
    getProduct(_, { _id }, { viewer }) {
      const product = products.get(_id)
      const group = groups.get(product?.group)
      return group && findsGroup(viewer, group) ? product : null
    },
    validateCoupon: (_, { input }) => checkCoupon(products.get(input?.productId), input?.couponCode ?? ''),

    getOrdersForLoggedInUser: (_, { statuses }, { viewer }) =>
      viewer ? orders.list({ user: viewer._id, status: wantedOnly(statuses) }, { order: '-created' }) : [],
    getOrdersForUserForGroup: (_, { groupId, status }, { viewer }) =>
      viewer ? orders.list({ user: viewer._id, group: groupId, status: status ?? 'succeeded' }, { order: '-created' }) : [],
    getOrder(_, { _id }, { viewer }) {
      const order = orders.get(_id)
      return viewer && order?.user === viewer._id ? order : null
    },

    getProductInstancesForUserForGroup: (_, { groupId }, { viewer }) => (viewer ? tickets.list({ owner: viewer._id, group: groupId }) : []),
    getProductInstance(_, { productInstanceId, token }) {
      const ticket = tickets.get(productInstanceId)
      return ticket && { ...ticket, isOffered: openTicket(productInstanceId, token ?? '') !== undefined }
    },
    validateProductInstanceToken: (_, { productInstanceId, token }) => openTicket(productInstanceId, token) !== undefined,
  },

  Mutation: {
    createProduct: (_, { input }, { user }) => addProduct(user, sellingGroup(user, input.fulfillment?.groupId), input),
    updateProducts(_, { inputs, upsert, groupId, ...formerly }, { user }) {
      const sent = inputs.filter((input) => input !== null && input !== undefined)
      demand(upsert || sent.every(({ productId }) => productId), 'This group has no such product.')
      return setProducts(user, sellingGroup(user, groupId ?? products.get(sent[0]?.productId)?.group), sent, formerly)
    },
    deleteProduct(_, { productId }, { user }) {
      const product = products.get(productId)
      const group = sellingGroup(user, product?.group)
      products.update(productId, { isWithdrawn: true })
      endSubscriptionsIfFree(group)
      return true
    },

    createOrder: inSteps(async (_, { input, allowDuplicatePurchases }, { viewer }) =>
      placeOrder(viewer, input, allowDuplicatePurchases !== false),
    ),
    generateTicketClaimLink: (_, { input, host }, { user }) => input.map((entry) => offerTicket(user, entry, host)),
    claimProductInstance: (_, { productInstanceId, token }, { user }) =>
      claimTicket(user, { ticketId: productInstanceId, transferToken: token }),

    onboardGroupConnectedAccount: inSteps(async (_, { input: { groupId, email, country }, host }, { user }) => {
      const group = sellingGroup(user, groupId)
      const obstacle = whyNothingIsSold()
      demand(!obstacle, obstacle ?? '')
      return payments.merchantPage(await payments.saveMerchant(group._id, { email, country }), linkRoot(host))
    }),
    generateConnectedAccountLoginLink: inSteps(async (_, { groupId }, { user }) => {
      const merchant = merchantOf(sellingGroup(user, groupId)._id)
      demand(merchant && isActive(merchant), 'Please set up the merchant account first.')
      return payments.merchantPage(merchant, linkRoot(null))
    }),
  },

  Subscription: {
    orderUpdated: {
      subscribe(_, { orderId, userId }, context) {
        demand(!userId || userId === context.user._id, 'These orders belong to somebody else.')
        const isOwn = (id: string) => orders.get(id)?.user === context.viewer?._id
        return listen('orderUpdated', (updated) => (!orderId || updated.orderId === orderId) && isOwn(updated.orderId))
      },
      resolve: ({ orderId }: { orderId: string }) => orders.get(orderId),
    },
  },

  Group: {
    products: productsOf,
    ticketsSold: (group, _, { viewer }) => (administersGroup(viewer, group) ? tickets.count({ group: group._id }) : null),
  },
  Product: {
    ...asStored(['_id', 'name', 'description', 'price', 'currency', 'type', 'created', 'updated', 'formerSeller']),
    /** The codes are for those who have been given one. */
    coupons({ group: groupId, coupons }, _, { viewer }) {
      const group = groups.get(groupId)
      return group && administersGroup(viewer, group) ? coupons : null
    },
    fulfillment: ({ group }) => ({ groupId: group, role: 'member' }),
    reference({ group: groupId, isOffered }: ProductRecord & { isOffered?: boolean }) {
      const group = groups.get(groupId)
      return group ? { __typename: 'Group', ...group, foundBy: isOffered ? 'ticket' : undefined } : null
    },
    createdBy: ({ createdBy }) => users.get(createdBy),
  } satisfies Complete<'Product'>,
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
    ...asStored(['_id']),
    transferToken: ({ _id, owner, transferToken }, _, { viewer }) =>
      viewer?._id === owner && openTicket(_id, transferToken) ? transferToken : null,
    order: ({ order, purchaser }, _, { viewer }) => (viewer?._id === purchaser ? orders.get(order) : null),
    product({ product: productId, isOffered }: TicketRecord & { isOffered?: boolean }) {
      const product = products.get(productId)
      return product && { ...product, isOffered }
    },
    owner: ({ owner }) => users.get(owner),
    purchaser: ({ purchaser }) => users.get(purchaser),
  } satisfies Complete<'ProductInstance'>,
}

export const commerceResolvers = [shopResolvers, walletResolvers, subscriptionResolvers]
