import { formatDollars } from 'qv-core/rules/money'

interface PriceProps {
  /** In cents, as all amounts. */
  amount: number
  /** Without the discount; struck through when it differs. */
  original?: number
}

export function Price({ amount, original = amount }: PriceProps) {
  return (
    <span className="shop-price">
      {original !== amount && <s>${formatDollars(original)}</s>} ${formatDollars(amount)}
    </span>
  )
}
