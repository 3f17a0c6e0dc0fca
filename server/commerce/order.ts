import { Collection, type Stored } from '../store/collection'
import type { UserRecord } from '../store/records'
import type { PaymentIntentRecord } from './paymentRecords'

/** One purchase, paid or not. */
export interface OrderRecord extends Stored {
  user: string
  group: string
  purchaseRequests: { product: string; quantity: number; couponCode: string | null }[]
  paymentIntent: string
  subscription: string | null
  /** The buyer may order this even if they have already bought it. */
  mayRepeat?: boolean
  status: PaymentIntentRecord['status']
  created: number
  updated: number
}

export const orders = new Collection<OrderRecord>(
  'orders',
  {
    user: 'user',
    group: 'group',
    status: 'status',
    paymentIntent: 'paymentIntent',
    subscription: 'subscription',
    created: 'created',
  },
  [['user', 'created']],
)

export interface TicketRecord extends Stored {
  order: string
  product: string
  group: string
  owner: string
  purchaser: string
  /** Lets somebody else claim the ticket. Null once that has happened. */
  transferToken: string | null
}

export const tickets = new Collection<TicketRecord>('tickets', { order: 'order', group: 'group', owner: 'owner' }, [['owner', 'group']])

/** Whether the account was created for a visitor who has bought something, and hasn't claimed it yet. */
export const hasPaidAsGuest = (user: UserRecord | undefined) =>
  user?.accountStatus === 'invited' && orders.first({ user: user._id, status: 'succeeded' }) !== undefined

/**
 * Whether the account was created by an order that was never paid. A visitor who enters the same email address may use such an account: it
 * has no login, ticket or payment that they could take over.
 */
export const hasNeverPaid = (user: UserRecord) =>
  user.accountStatus === 'invited' && orders.first({ user: user._id }) !== undefined && !hasPaidAsGuest(user)
