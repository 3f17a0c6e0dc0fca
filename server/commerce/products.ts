import type { Coupon, ProductInput, UpdateProductInput } from 'qv-core/graphql/generated/schemaTypes'
import { ensure } from '../errors'
import { type EditBase, mergeEdits } from '../input/mergeEdits'
import { isGroupAdmin } from '../permissions'
import { type GroupRecord, groups, type UserRecord } from '../store/records'
import { timestamp } from '../store/timestamp'
import { normalizeCode } from './coupons'
import { PRODUCT_TYPES, type ProductRecord, products, productsOf } from './product'

const MIN_PRICE = 50
const MAX_PRICE = 99_999_900

function toStoredCoupons(sent: UpdateProductInput['coupons'], before: Coupon[]): Coupon[] {
  const coupons = (sent ?? []).map(({ name, code, percentage }): Coupon => {
    ensure(name?.trim(), 'A discount code needs a name.')
    ensure(/^\S{3,15}$/.test(normalizeCode(code)), 'A discount code has 3 to 15 letters and digits.')
    ensure(percentage && percentage >= 0.01 && percentage <= 0.99, 'A discount has to be between 1% and 99%.')
    const existing = before.find((coupon) => coupon.code === normalizeCode(code))
    return { name, code: normalizeCode(code), percentage, type: 'default', expiration: existing?.expiration }
  })
  ensure(new Set(coupons.map(({ code }) => code)).size === coupons.length, 'Two discounts have the same code.')
  return coupons
}

/** The stored product with the sent changes. Fields that weren't sent don't change. */
function withChanges(sent: ProductInput | UpdateProductInput, before?: ProductRecord) {
  const { description, price, currency, type, ...merged } = { ...before, ...sent }
  const name = merged.name?.trim().slice(0, 256)
  ensure(name, 'Name is required!')
  ensure(price && price >= MIN_PRICE && price <= MAX_PRICE, 'The price has to be between $0.50 and $999,999.')
  const productType = PRODUCT_TYPES.find((each) => each === (type ?? 'GROUP_MEMBERSHIP'))
  ensure(productType, 'There is no such kind of product.')
  return {
    name,
    description,
    price,
    currency: currency ?? 'USD',
    type: productType,
    coupons: sent.coupons === undefined ? (before?.coupons ?? []) : toStoredCoupons(sent.coupons, before?.coupons ?? []),
    updated: Date.now(),
  }
}

export function getSellingGroup(user: UserRecord, groupId: string | null | undefined): GroupRecord {
  const group = groups.get(groupId)
  ensure(group && isGroupAdmin(user, group), 'Only administrators of the group can do this.')
  return group
}

export function addProduct(user: UserRecord, group: GroupRecord, sent: ProductInput | UpdateProductInput): ProductRecord {
  // Products are listed by this time. `timestamp` never returns the same time twice, so products that are saved together keep their order.
  const created = Date.parse(timestamp())
  return products.insert({ ...withChanges(sent), group: group._id, createdBy: user._id, created, isWithdrawn: false })
}

/**
 * Replaces the list of what the group sells: missing products are withdrawn. `before` is the list that the user has edited. If it is given,
 * only products that the user has removed from it are withdrawn, and products that other admins have withdrawn meanwhile stay withdrawn.
 */
export function setProducts(
  user: UserRecord,
  group: GroupRecord,
  sent: readonly (ProductInput | UpdateProductInput)[],
  { before, seen }: EditBase<readonly UpdateProductInput[]> = {},
): ProductRecord[] {
  const wasListed = ({ _id }: ProductRecord) => !before || before.some(({ productId }) => productId === _id)
  /** If the result of the last save was lost, the client sends its new products again. This finds the ones that were already created. */
  const findCreated = ({ name, price }: (typeof sent)[number]) =>
    productsOf(group).find((each) => !wasListed(each) && each.createdBy === user._id && each.name === name && each.price === price)
  const listed = sent.map((each) => {
    const productId = 'productId' in each && each.productId
    if (!productId) return findCreated(each) ?? addProduct(user, group, each)
    const product = products.get(productId)
    ensure(product?.group === group._id, 'This group has no such product.')
    const previous = before?.find((other) => other.productId === productId)
    const store = (input: typeof each) => withChanges(input, product)
    return products.update(product._id, {
      ...mergeEdits(product, { user, input: each, store, before: previous, seen }),
      isWithdrawn: previous ? product.isWithdrawn : false,
    })
  })
  const isRemoved = (product: ProductRecord) => wasListed(product) && !listed.some(({ _id }) => _id === product._id)
  for (const { _id } of productsOf(group).filter(isRemoved)) products.update(_id, { isWithdrawn: true })
  return listed
}
