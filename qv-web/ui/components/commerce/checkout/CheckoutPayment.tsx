import { useCurrentUser } from 'qv-core/client/currentUser'
import { useAddCardToCustomerAccountMutation } from 'qv-core/graphql/user/generated/mutations'
import { logger } from 'qv-core/services/logger'
import type { TypedCard } from 'qv-core/services/payments/paymentClient'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { useModal } from '../../../dsc/overlay/useModal'
import type { GroupDetails } from '../../group/group'
import { CardPaymentForm } from '../CardPaymentForm'
import { ShopFrame } from '../ShopFrame'
import { ShopToggle } from '../ShopToggle'
import { CheckoutItem, CheckoutTotal } from './CheckoutItem'
import { PaymentComplete } from './PaymentComplete'
import { isSubscription, type PlacedOrder } from './purchase'

const log = logger('commerce/CheckoutPayment')

interface CheckoutPaymentProps {
  group: GroupDetails
  order: PlacedOrder
  goBack(): void
}

/** Pays an order at the price that the server has set. */
export function CheckoutPayment({ group, order, goBack }: CheckoutPaymentProps) {
  const { t } = useTranslation('common', { keyPrefix: 'commerce' })
  const { closeAllModals } = useModal()
  const { currentUser } = useCurrentUser()
  const [addCard] = useAddCardToCustomerAccountMutation({ refetchQueries: ['GetLoggedInCustomerCards'] })
  const [setAsDefault, setSetAsDefault] = useState(false)
  const [isPaid, setPaid] = useState(false)
  const isMonthly = isSubscription(order.product)
  if (isPaid) return <PaymentComplete group={group} order={order} />

  async function pay(card: TypedCard) {
    // Subscriptions renew with the default card, so their card is always saved. The first saved card becomes the default.
    const token = currentUser && (setAsDefault || isMonthly) ? await card.createToken() : undefined
    await card.pay(order.clientSecret)
    if (token) addCard({ variables: { token, setAsDefault } }).catch((error) => log.error('The card could not be saved', error))
    setPaid(true)
  }

  const amounts = { amount: order.amount, original: Math.max(order.original, order.amount) }
  return (
    <ShopFrame title={t('checkout', 'Checkout')} onClose={closeAllModals}>
      <CheckoutItem group={group} offer={order.product} {...amounts} quantity={<span>{`Quantity: ${order.quantity}`}</span>} />
      {order.amount !== order.expected && (
        <p role="status" className="shop-notice">
          {t('price_changed', 'The price has changed since you last looked.')}
        </p>
      )}
      <CardPaymentForm
        action={isMonthly ? t('subscribe', 'Subscribe') : t('place_order', 'Place Order')}
        back={{ label: t('go_back', 'Go Back'), onClick: goBack }}
        submit={pay}
      >
        {!isMonthly && currentUser && (
          <ShopToggle label={t('set_as_default', 'Set as default')} value={setAsDefault} onChange={setSetAsDefault} />
        )}
        <CheckoutTotal {...amounts} />
        {isMonthly && (
          <p className="shop-notice">
            {t('ongoing_fee', 'You will be charged an ongoing monthly subscription fee. You can cancel anytime.')}
          </p>
        )}
      </CardPaymentForm>
    </ShopFrame>
  )
}
