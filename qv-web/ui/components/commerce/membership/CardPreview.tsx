import type { PaymentCardFragment } from 'qv-core/graphql/user/generated/fragments'
import type { ReactNode } from 'react'
import { CreditCardIcon } from '../../../dsc/icons'

/** A saved card, as far as anybody may know it. */
export function CardPreview({ card, note, children }: { card: PaymentCardFragment; note?: string; children?: ReactNode }) {
  return (
    <div className="saved-card">
      <CreditCardIcon size={28} />
      <div>
        <strong>
          {card.brand} •••• {card.last4}
        </strong>
        <span>{`Expires ${card.exp_month}/${card.exp_year}`}</span>
        {note && <span>{note}</span>}
      </div>
      {children}
    </div>
  )
}
