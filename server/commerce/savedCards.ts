import { inSteps, type Resolvers } from '../context'
import type { UserRecord } from '../records'
import { demand } from '../refusal'
import { actsFor, administersGroup } from '../rights'
import { whyNothingIsSold } from '../settings'
import { pageOf } from '../store/collection'
import { type CustomerRecord, customerOf, customers, merchantOf, type PaymentCardRecord, paymentCards } from './paymentRecords'
import { type CustomerDetails, payments } from './payments'

const detailsOf = ({ profile, email, phone }: UserRecord): CustomerDetails => ({ name: profile.full_name, email, phone })

const customerFor = async (user: UserRecord) => customerOf(user._id) ?? (await payments.saveCustomer(user, detailsOf(user)))

export const cardsOf = (user: UserRecord | undefined): PaymentCardRecord[] => {
  const customer = user && customerOf(user._id)
  return customer ? paymentCards.list({ customer: customer._id }, { order: '-added' }) : []
}

function ownCard(user: UserRecord, cardId: string): { customer: CustomerRecord; card: PaymentCardRecord } {
  const card = paymentCards.get(cardId)
  const customer = customers.get(card?.customer)
  demand(card && customer?.user === user._id, 'This card is no longer saved.')
  return { customer, card }
}

/** The payment settings of people and groups, and the cards that people keep. */
export const walletResolvers: Resolvers = {
  Query: {
    getLoggedInCustomerCardById: (_, { cardId }, { viewer }) => cardsOf(viewer).find(({ _id }) => _id === cardId),
    getLoggedInCustomerCards: (_, { limit, cursor }, { viewer }) => pageOf(cardsOf(viewer), limit, cursor),
    getLoggedInCustomerPaymentMethods: (_, { paymentType, limit, cursor }, { viewer }) =>
      pageOf((paymentType ?? 'card') === 'card' ? cardsOf(viewer) : [], limit, cursor),
  },

  Mutation: {
    createPaymentCardForLoggedInUser: inSteps(async (_, { token, setAsDefault }, { user }) => {
      await payments.addCard(await customerFor(user), token, setAsDefault === true)
      return user
    }),
    setCustomerCardSourceAsDefault: inSteps(async (_, { cardId }, { user }) => {
      const { customer, card } = ownCard(user, cardId)
      await payments.setDefaultCard(customer, card)
      return user
    }),
    deleteCustomerCardSource: inSteps(async (_, { cardId }, { user }) => {
      const { customer, card } = ownCard(user, cardId)
      await payments.removeCard(customer, card)
      return { id: cardId, object: 'card', deleted: true }
    }),
    createSetupIntentForLoggedInUser: inSteps(async (_, _args, { user }) => payments.prepareCard(await customerFor(user))),
    createCustomerAccountForLoggedInUser: inSteps(async (_, { input }, { user }) => {
      await payments.saveCustomer(user, { ...detailsOf(user), ...input })
      return user
    }),
    updateCustomerAccountForLoggedInUser: inSteps(async (_, { input }, { user }) => {
      await payments.saveCustomer(user, input)
      return user
    }),
  },

  User: {
    paymentSettings(person, _, { viewer }) {
      const customer = actsFor(viewer, person) ? customerOf(person._id) : undefined
      return customer && { stripeCustomer: customer, cardSourceId: customer.default_source }
    },
  },
  Group: {
    paymentSettings: (group, _, { viewer }) =>
      administersGroup(viewer, group) ? { stripeAccount: merchantOf(group._id), closedBecause: whyNothingIsSold() } : null,
  },
  StripeCustomer: { id: ({ _id }) => _id },
  StripeAccount: { id: ({ _id }) => _id },
  PaymentCard: { id: ({ _id }) => _id, funding: () => 'credit' },
  PaymentMethod: { id: ({ _id }) => _id, type: () => 'card', object: () => 'payment_method', card: (card: PaymentCardRecord) => card },
}
