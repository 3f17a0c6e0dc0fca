import { useTranslation } from 'react-i18next'
import { Button } from '../../../dsc/button/Button'
import { useModal } from '../../../dsc/overlay/useModal'
import { GroupPaymentsPanel } from '../../commerce/screens'
import type { EventGroup } from '../EventGroupSummary'
import { isMerchantReady } from '../sellsTickets'
import { EventFinishStep } from './EventFinishStep'

/** Shown when an event group was published. "View Event" opens its page with a panel in which the organizer can notify others. */
export function EventGroupFinishStep({ group }: { group: EventGroup }) {
  const { t } = useTranslation()
  const { newModal } = useModal()
  const path = `/g/${group._id}`
  return (
    <EventFinishStep path={path} to={`${path}?showNotifyPanel=true`}>
      {Boolean(group.products?.length) && !isMerchantReady(group) && (
        <>
          <p>
            {t(
              'common:eventGroupForm.merchant_reminder',
              'Before you can accept payments for your tickets, you need a merchant account setup.',
            )}
          </p>
          <Button variant="secondary" onClick={() => newModal(<GroupPaymentsPanel groupId={group._id} />)}>
            {t('common:eventGroupForm.activate_merchant', 'Activate Merchant Account')}
          </Button>
        </>
      )}
    </EventFinishStep>
  )
}
