import { useGetEventGroupQuery } from 'qv-core/graphql/user/generated/queries'
import { useTranslation } from 'react-i18next'
import { CHECKBOX_ANIMATION, ROCKET_ANIMATION } from '../../../dsc/animation/drawings'
import { Button } from '../../../dsc/button/Button'
import { LoadFailure } from '../../../dsc/feedback/LoadFailure'
import { LoadingIndicator } from '../../../dsc/feedback/LoadingIndicator'
import { useModal } from '../../../dsc/overlay/useModal'
import { isMerchantReady } from '../../event/sellsTickets'
import { isEventGroup } from '../../group/group'
import { ShopMessage } from '../ShopMessage'
import { GroupPaymentsPanel } from '../screens'

/** Shown on return from the payment service. Checks whether the merchant account is complete. */
export default function ConnectedAccountSuccess({ group: { _id } }: { group: { _id: string } }) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.stripe' })
  const { closeAllModals, replaceModal } = useModal()
  const { data, error, refetch } = useGetEventGroupQuery({ variables: { _id }, fetchPolicy: 'network-only' })
  const group = data?.groupById
  if (!group) return error ? <LoadFailure error={error} retry={refetch} /> : <LoadingIndicator shape="rows" />
  if (!isMerchantReady(group)) {
    return (
      <ShopMessage animation={ROCKET_ANIMATION} title={t('nearly_done', 'Nearly there')}>
        <p>{t('incomplete', 'Note: Your merchant account is incomplete. Click continue to finish setting up your account with stripe.')}</p>
        <Button variant="secondary" onClick={closeAllModals}>
          {t('close', 'Close')}
        </Button>
        <Button onClick={() => replaceModal(<GroupPaymentsPanel groupId={_id} />)}>{t('continue', 'Continue')}</Button>
      </ShopMessage>
    )
  }
  return (
    <ShopMessage animation={CHECKBOX_ANIMATION} title={t('merchant_account_setup_success', 'Great! Your Merchant Account is all setup.')}>
      <p>
        {isEventGroup(group)
          ? t('merchant_account_event_ready', 'You are ready to start accepting payments for tickets!')
          : t('merchant_account_subscriptions_ready', 'You are ready to start accepting payments for subscriptions!')}
      </p>
      <Button onClick={closeAllModals}>{t('close', 'Close')}</Button>
    </ShopMessage>
  )
}
