import type { PaymentCardFragment } from 'qv-core/graphql/user/generated/fragments'
import { CardBrand } from 'qv-core/rules/money'
import type { ReactNode } from 'react'
import { CreditCardIcon } from '../../../dsc/icons'

const BRANDS: readonly string[] = Object.values(CardBrand)

interface CardPreviewProps {
  card: PaymentCardFragment
  /** For a card that is shown on its own. */
  isLarge?: boolean
  note?: string
  children?: ReactNode
}

/** The public details of a saved card. */
export const CardPreview = ({ card, isLarge = false, note, children }: CardPreviewProps) => (
  <div className="saved-card">
    <CardBrandLogo brand={card.brand ?? ''} isLarge={isLarge} />
    <div>
      <strong>
        {isLarge ? '**** **** ****' : '••••'} {card.last4}
      </strong>
      <span>{`Expires ${card.exp_month}/${card.exp_year}`}</span>
      {note && <span>{note}</span>}
    </div>
    {children}
  </div>
)

function CardBrandLogo({ brand, isLarge }: { brand: string; isLarge: boolean }) {
  const width = isLarge ? 72 : 42
  if (BRANDS.includes(brand)) {
    return <img src={`/images/cards/${brand.toLowerCase().replace(' ', '-')}.svg`} alt={brand} width={width} height={(width * 2) / 3} />
  }
  return (
    <>
      <CreditCardIcon size={width * 0.66} />
      {brand}
    </>
  )
}
