import { useTimeout } from 'qv-core/utilities/timers'
import { useEffect, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { CHECKBOX_ANIMATION, ROCKET_ANIMATION } from '../../../dsc/animation/drawings'
import { Button } from '../../../dsc/button/Button'
import { CENTERED } from '../../../dsc/overlay/modalTypes'
import { useModal } from '../../../dsc/overlay/useModal'
import { type GroupDetails, isEventGroup } from '../../group/group'
import { ShopMessage } from '../ShopMessage'
import OrderTicketSharing from '../tickets/OrderTicketSharing'
import type { PlacedOrder } from './purchase'
import { useFulfilment } from './useFulfilment'

/** After this time, in ms, the user can close the screen and is notified later. */
const SLOW_AFTER = 20_000

/** Shown after the payment, while the order is processed and once it is complete. */
export function PaymentComplete({ group, order }: { group: GroupDetails; order: PlacedOrder }) {
  const { t } = useTranslation('common', { keyPrefix: 'commerce' })
  const { closeAllModals, newModal } = useModal()
  const { _id: orderId, isGuest } = order
  const state = useFulfilment(orderId, group._id, isGuest)

  if (state === 'waiting') return <FulfillingOrder close={closeAllModals} />
  if (state === 'unreachable') {
    return (
      <ShopMessage animation={ROCKET_ANIMATION} loop title={t('paid', 'Payment received')} onClose={closeAllModals}>
        <p role="alert">{t('not_verified', 'There was an error verifying the fulfillment of your order.')}</p>
        <p>
          {t(
            'no_second_payment',
            'Your payment has gone through, so there is no need to pay again. You will find your order among your purchases.',
          )}
        </p>
        <Button onClick={closeAllModals}>{t('done', 'Done')}</Button>
      </ShopMessage>
    )
  }
  return (
    <ShopMessage animation={CHECKBOX_ANIMATION} title={t('payment_complete', 'Payment Complete!')} onClose={closeAllModals}>
      {isGuest && <p>{t('claim_by_mail', 'We have sent you an email with a link to your account, where you will find your purchase.')}</p>}
      {!isGuest && isEventGroup(group) && (
        <Button
          variant="secondary"
          onClick={() => newModal(<OrderTicketSharing orderId={orderId} />, { className: 'no-top-padding', hideButton: true }, CENTERED)}
        >
          {t('transfer_tickets', 'Transfer Tickets')}
        </Button>
      )}
      <Button onClick={closeAllModals}>{t('done', 'Done')}</Button>
    </ShopMessage>
  )
}

function FulfillingOrder({ close }: { close(): void }) {
  const { t } = useTranslation('common', { keyPrefix: 'commerce' })
  const [isSlow, setSlow] = useState(false)
  const timer = useTimeout(SLOW_AFTER)
  useEffect(() => timer.start(() => setSlow(true)), [timer])
  return (
    <ShopMessage animation={ROCKET_ANIMATION} loop title={t('fulfilling', 'Fulfilling Order...')} onClose={close}>
      <Button variant={isSlow ? 'secondary' : 'primary'} disabled={!isSlow} onClick={close}>
        {isSlow ? t('taking_a_while', 'Sorry, this is taking a while. Notify me when ready') : t('processing_order', 'Processing')}
      </Button>
    </ShopMessage>
  )
}
