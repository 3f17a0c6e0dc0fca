import type { Coupon } from 'qv-core/graphql/generated/schemaTypes'
import { Collection, type Stored } from '../store/collection'
import type { GroupRecord } from '../store/records'

export const PRODUCT_TYPES = ['GROUP_MEMBERSHIP', 'GROUP_SUBSCRIPTION'] as const

/** What a group sells: access to the group itself, as a ticket or a monthly subscription. */
export interface ProductRecord extends Stored {
  group: string
  name: string
  description?: string | null
  /** In cents. */
  price: number
  currency: string
  type: (typeof PRODUCT_TYPES)[number]
  coupons: Coupon[]
  createdBy: string
  created: number
  updated: number
  /** No longer for sale, but still shown to people who have bought it. */
  isWithdrawn: boolean
  /** The seller's name, if the group has been deleted. */
  formerSeller?: string | null
}

export const products = new Collection<ProductRecord>('products', { group: 'group', isWithdrawn: 'isWithdrawn', created: 'created' }, [
  ['group', 'isWithdrawn', 'created'],
])

export const productsOf = (group: GroupRecord) => products.list({ group: group._id, isWithdrawn: false }, { order: 'created' })
