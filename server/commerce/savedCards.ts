import { type Resolvers, withoutTransaction } from '../api/context'
import { ensure } from '../errors'
import { canActFor, isGroupAdmin } from '../permissions'
import { whySalesAreOff } from '../settings'
import { pageOf } from '../store/collection'
import type { UserRecord } from '../store/records'
import { type CustomerRecord, customerOf, customers, merchantOf, type PaymentCardRecord, paymentCards } from './paymentRecords'
import { type CustomerDetails, payments } from './payments'

const detailsOf = ({ profile, email, phone }: UserRecord): CustomerDetails => ({ name: profile.full_name, email, phone })

const customerFor = async (user: UserRecord) => customerOf(user._id) ?? (await payments.saveCustomer(user, detailsOf(user)))

const cardsOf = (user: UserRecord | undefined): PaymentCardRecord[] => {
  const customer = user && customerOf(user._id)
  return customer ? paymentCards.list({ customer: customer._id }, { order: '-added' }) : []
}

function getOwnCard(user: UserRecord, cardId: string): { customer: CustomerRecord; card: PaymentCardRecord } {
  const card = paymentCards.get(cardId)
  const customer = customers.get(card?.customer)
  ensure(card && customer?.user === user._id, 'This card is no longer saved.')
  return { customer, card }
}

/** The payment settings of people and groups, and people's saved cards. */
export const walletResolvers: Resolvers = {
  Query: {
    getLoggedInCustomerCardById: (_, { cardId }, { viewer }) => cardsOf(viewer).find(({ _id }) => _id === cardId),
    getLoggedInCustomerCards: (_, { limit, cursor }, { viewer }) => pageOf(cardsOf(viewer), limit, cursor),
    getLoggedInCustomerPaymentMethods: (_, { paymentType, limit, cursor }, { viewer }) =>
      pageOf((paymentType ?? 'card') === 'card' ? cardsOf(viewer) : [], limit, cursor),
  },

  Mutation: {
    createPaymentCardForLoggedInUser: withoutTransaction(async (_, { token, setAsDefault }, { user }) => {
      await payments.addCard(await customerFor(user), token, setAsDefault === true)
      return user
    }),
    setCustomerCardSourceAsDefault: withoutTransaction(async (_, { cardId }, { user }) => {
      const { customer, card } = getOwnCard(user, cardId)
      await payments.setDefaultCard(customer, card)
      return user
    }),
    deleteCustomerCardSource: withoutTransaction(async (_, { cardId }, { user }) => {
      const { customer, card } = getOwnCard(user, cardId)
      await payments.removeCard(customer, card)
      return { id: cardId, object: 'card', deleted: true }
    }),
    createSetupIntentForLoggedInUser: withoutTransaction(async (_, _args, { user }) => payments.prepareCard(await customerFor(user))),
    createCustomerAccountForLoggedInUser: withoutTransaction(async (_, { input }, { user }) => {
      await payments.saveCustomer(user, { ...detailsOf(user), ...input })
      return user
    }),
    updateCustomerAccountForLoggedInUser: withoutTransaction(async (_, { input }, { user }) => {
      await payments.saveCustomer(user, input)
      return user
    }),
  },

  User: {
    paymentSettings(person, _, { viewer }) {
      const customer = canActFor(viewer, person) ? customerOf(person._id) : undefined
      return customer && { stripeCustomer: customer, cardSourceId: customer.default_source }
    },
  },
  Group: {
    paymentSettings: (group, _, { viewer }) =>
      isGroupAdmin(viewer, group) ? { stripeAccount: merchantOf(group._id), closedBecause: whySalesAreOff() } : null,
  },
  StripeCustomer: { id: ({ _id }) => _id },
  StripeAccount: { id: ({ _id }) => _id },
  PaymentCard: { id: ({ _id }) => _id, funding: () => 'credit' },
  PaymentMethod: { id: ({ _id }) => _id, type: () => 'card', object: () => 'payment_method', card: (card: PaymentCardRecord) => card },
}
