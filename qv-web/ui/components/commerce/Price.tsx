import { formatDollars } from 'qv-core/rules/money'

interface PriceProps {
  /** In cents, like all amounts. */
  amount: number
  /** The price without the discount, struck through if it differs. */
  original?: number
}

export function Price({ amount, original = amount }: PriceProps) {
  return (
    <span className="shop-price">
      {original !== amount && <s>${formatDollars(original)}</s>} ${formatDollars(amount)}
    </span>
  )
}
