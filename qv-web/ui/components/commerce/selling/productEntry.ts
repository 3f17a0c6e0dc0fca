import type { UpdateProductInput } from 'qv-core/graphql/generated/schemaTypes'

/** A discount code. `percentage` is a fraction: 0.1 for 10 %. */
export interface CouponState {
  name?: string | null
  code?: string | null
  percentage?: number | null
}

/** A product while it is being edited. The price is in cents. */
export interface TicketProductState {
  /** Undefined until the product has been saved. */
  _id?: string
  name?: string | null
  description?: string | null
  price?: number | null
  type?: string | null
  coupons?: CouponState[] | null
}

type Rule = [isValid: boolean, error: string]

/** Joins the messages of all broken rules for each field. */
const collectErrors = <Field extends string>(rules: Record<Field, Rule[]>) =>
  Object.fromEntries(
    Object.entries<Rule[]>(rules).flatMap(([field, fieldRules]) => {
      const errors = fieldRules.filter(([isValid]) => !isValid).map(([, error]) => error)
      return errors.length > 0 ? [[field, errors.join(' ')]] : []
    }),
  ) as Partial<Record<Field, string>>

const nameRules = (name: string | null | undefined): Rule[] => [
  [Boolean(name?.trim()), 'Name is required!'],
  [(name ?? '').length <= 50, 'This name is too long.'],
]

export function findProductErrors({ name, price }: TicketProductState) {
  const cents = price ?? 0
  return collectErrors({
    name: nameRules(name),
    price: [
      [cents >= 0, 'Please enter a valid price!'],
      [cents >= 50, 'Price must be atleast $0.50'],
      [!(cents > 99_999_900), 'Price cannot exceed $999,999.00'],
    ],
  })
}

export function findCouponErrors({ name, code, percentage }: CouponState) {
  const { length } = code ?? ''
  const fraction = percentage ?? 0
  return collectErrors({
    name: nameRules(name),
    code: [
      [length > 0, 'Code is required!'],
      [length >= 3, 'Code must be atleast 3 characters long.'],
      [length <= 15, 'Code cannot exceed 15 characters.'],
    ],
    percentage: [
      [fraction >= 0, 'Please enter a valid percentage!'],
      [fraction >= 0.01, 'Percentage must be atleast 1'],
      [!(fraction > 0.99), 'Percentage cannot exceed 99'],
    ],
  })
}

/** Events sell tickets, other groups monthly memberships. Existing products keep their type. */
export function toProductInput({ _id, name, description, price, type, coupons }: TicketProductState, isEvent: boolean): UpdateProductInput {
  return {
    ...(_id && { productId: _id }),
    name,
    description,
    price,
    currency: 'USD',
    type: type ?? (isEvent ? 'GROUP_MEMBERSHIP' : 'GROUP_SUBSCRIPTION'),
    coupons: coupons?.map((coupon) => ({ name: coupon.name, code: coupon.code, percentage: coupon.percentage })) ?? [],
  }
}
