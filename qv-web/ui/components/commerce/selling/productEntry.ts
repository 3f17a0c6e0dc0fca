import type { UpdateProductInput } from 'qv-core/graphql/generated/schemaTypes'

/** A code that lowers the price; `percentage` is the part taken off. */
export interface CouponState {
  name?: string | null
  code?: string | null
  percentage?: number | null
}

/** What a group sells, while it is being written. The price is in cents. */
export interface TicketProductState {
  /** Missing until it is stored. */
  _id?: string
  name?: string | null
  description?: string | null
  price?: number | null
  type?: string | null
  coupons?: CouponState[] | null
}

type Faults<Field extends string> = Partial<Record<Field, string>>

const gather = <Field extends string>(faults: Record<Field, string | false>) =>
  Object.fromEntries(Object.entries(faults).filter(([, fault]) => fault)) as Faults<Field>

const findNameFault = (name: string | null | undefined) =>
  name?.trim() ? name.length > 50 && 'This name is too long.' : 'Name is required!'

export const findProductFaults = ({ name, price }: TicketProductState) =>
  gather({
    name: findNameFault(name),
    price: !((price ?? 0) >= 50) ? 'Price must be atleast $0.50' : (price ?? 0) > 99_999_900 && 'Price cannot exceed $999,999.00',
  })

export function findCouponFaults({ name, code, percentage }: CouponState) {
  const { length } = code ?? ''
  return gather({
    name: findNameFault(name),
    code:
      length === 0
        ? 'Code is required!'
        : length < 3
          ? 'Code must be atleast 3 characters long.'
          : length > 15 && 'Code cannot exceed 15 characters.',
    percentage: !((percentage ?? 0) >= 0.01) ? 'Percentage must be atleast 1' : (percentage ?? 0) > 0.99 && 'Percentage cannot exceed 99',
  })
}

/** Events sell tickets, other groups a membership from month to month. What is sold already stays what it is. */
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
