import type { ReactNode } from 'react'
import { useTranslation } from 'react-i18next'
import { describeLevel, type GroupDetails, isEventGroup } from '../../group/group'
import { Price } from '../Price'
import { ShopItem } from '../ShopItem'
import { isSubscription, type Offer } from './purchase'

interface Amounts {
  amount: number
  original: number
}

interface CheckoutItemProps extends Amounts {
  group: GroupDetails
  offer: Offer
  /** The number of items, or an input for it. */
  quantity: ReactNode
}

/** The product that is being bought, with its price. */
export function CheckoutItem({ group, offer, quantity, ...amounts }: CheckoutItemProps) {
  const { t } = useTranslation('common', { keyPrefix: 'commerce' })
  const isEvent = isEventGroup(group)
  return (
    <ShopItem name={offer.name} seller={group}>
      {!isEvent && <span>{describeLevel(group)}</span>}
      <div className="shop-row">
        {isEvent ? quantity : <span>{t('membership_fee', 'Membership fee:')}</span>}
        <span>
          <Price {...amounts} /> {isSubscription(offer) && t('per_month', 'per Month')}
        </span>
      </div>
    </ShopItem>
  )
}

export function CheckoutTotal(amounts: Amounts) {
  const { t } = useTranslation('common', { keyPrefix: 'commerce' })
  return (
    <div className="shop-total">
      <h3>{t('total_amount', 'Total Amount')}</h3>
      <Price {...amounts} />
    </div>
  )
}
