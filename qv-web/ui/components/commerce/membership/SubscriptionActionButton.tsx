import { useCurrentUser } from 'qv-core/client/currentUser'
import { useCancelSubscriptionForGroupAtPeriodEndMutation } from 'qv-core/graphql/user/generated/mutations'
import { useTranslation } from 'react-i18next'
import { Button } from '../../../dsc/button/Button'
import { useAction } from '../../generic/useAction'
import { OWNERSHIP_QUERIES } from '../checkout/useFulfilment'
import { getSubscriptionAction, type MembershipOrder } from './membershipState'
import { useRenewal } from './useRenewal'

const refetchQueries = ['GetUserOrdersForGroup', ...OWNERSHIP_QUERIES]

interface SubscriptionActionButtonProps {
  order: MembershipOrder
  /** Called instead of a renewal if the user has no saved card. */
  openWallet(): void
}

export function SubscriptionActionButton({ order, openWallet }: SubscriptionActionButtonProps) {
  const { t } = useTranslation('common', { keyPrefix: 'commerce' })
  const { currentUser } = useCurrentUser()
  const [setEnd] = useCancelSubscriptionForGroupAtPeriodEndMutation({ refetchQueries, awaitRefetchQueries: true })
  const payOverdueMonth = useRenewal()
  const cardId = currentUser?.paymentSettings?.stripeCustomer?.default_source
  const setCancelled = (cancelAtPeriodEnd: boolean) =>
    setEnd({ variables: { subscriptionId: order.subscription?.id ?? '', cancelAtPeriodEnd } })

  const [cancel, cancelling] = useAction(() => setCancelled(true), {
    confirm: t('ask_cancel', 'Are you sure want to cancel your subscription?'),
    confirmLabel: t('cancel_subscription', 'Cancel Subscription'),
    cancelLabel: t('keep_subscription', 'Keep it'),
  })
  const [reactivate, reactivating] = useAction(() => setCancelled(false), {
    confirm: t('ask_reactivate', 'Are you sure want reactivate your subscription?'),
  })
  const [renew, renewing] = useAction(async () => (cardId ? payOverdueMonth(order, cardId) : openWallet()))

  const actions = {
    cancel: { label: t('cancel_subscription', 'Cancel Subscription'), run: cancel, state: cancelling },
    reactivate: { label: t('reactivate_subscription', 'Reactivate Subscription'), run: reactivate, state: reactivating },
    renew: { label: t('renew_membership', 'Renew membership'), run: renew, state: renewing },
  }
  const name = getSubscriptionAction(order)
  if (!name) return null
  const { label, run, state } = actions[name]
  return (
    <footer>
      <Button variant={name === 'cancel' ? 'secondary' : 'primary'} loading={state.isRunning} onClick={run}>
        {state.isRunning ? t('loading', 'Loading...') : label}
      </Button>
    </footer>
  )
}
