import { notBuiltYet } from '../generic/NotBuiltYet'

// What a profile shows of other features. Each becomes a lazy import as soon as it is there.

export const OrderHistory = notBuiltYet('Your purchases')
