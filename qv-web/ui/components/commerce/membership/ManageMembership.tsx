import { useGetEventGroupQuery, useGetUserOrdersForGroupQuery } from 'qv-core/graphql/user/generated/queries'
import { useEffect, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { Button } from '../../../dsc/button/Button'
import { EmptyState } from '../../../dsc/feedback/EmptyState'
import { LoadFailure } from '../../../dsc/feedback/LoadFailure'
import { LoadingIndicator } from '../../../dsc/feedback/LoadingIndicator'
import { useModal } from '../../../dsc/overlay/useModal'
import '../../../dsc/style/tabStrip.css'
import { SHOP_MODAL, TICKET_MODAL } from '../../group/actions/modalOptions'
import { describeLevel } from '../../group/group'
import { isSubscription } from '../checkout/purchase'
import { Price } from '../Price'
import { ShopFrame } from '../ShopFrame'
import { ShopItem } from '../ShopItem'
import { Checkout, TicketViewer } from '../screens'
import { describeNextDate, findMembershipOrder, getSubscriptionHeading, type MembershipOrder } from './membershipState'
import { PaymentHistoryList } from './PaymentHistoryList'
import { SavedCardsList } from './SavedCardsList'
import { SubscriptionActionButton } from './SubscriptionActionButton'
import { useRenewal } from './useRenewal'

const TABS = { subscription: 'Subscription', wallet: 'Wallet', payment_history: 'Payment History' }
type Tab = keyof typeof TABS

/** Shows a membership with its payments and the user's cards. The user can cancel it here. */
export default function ManageMembership({ group: { _id: groupId } }: { group: { _id: string } }) {
  const { t } = useTranslation('common', { keyPrefix: 'commerce' })
  const { closeAllModals, newModal, replaceModal } = useModal()
  const [tab, setTab] = useState<Tab>('subscription')
  const group = useGetEventGroupQuery({ variables: { _id: groupId } }).data?.groupById
  const monthlyProduct = group?.products?.find(isSubscription)
  const { startPolling, stopPolling, ...orders } = useGetUserOrdersForGroupQuery({ variables: { groupId } })
  const order = findMembershipOrder(orders.data?.getOrdersForUserForGroup)
  const isOverdue = order?.subscription?.status === 'past_due'
  // The payment service reports a late payment with a delay, so poll until it arrives.
  useEffect(() => {
    if (isOverdue) startPolling(1000)
    return stopPolling
  }, [isOverdue, startPolling, stopPolling])
  const renew = useRenewal()
  const payOverdueMonth = (overdue: MembershipOrder) => (cardId: string) => {
    setTab('subscription')
    return renew(overdue, cardId)
  }
  const latestOrder = order ?? orders.data?.getOrdersForUserForGroup?.[0]

  return (
    <ShopFrame title={t('manage_membership', 'Manage Membership')} onClose={closeAllModals}>
      <ShopItem name={latestOrder?.products?.[0]?.name} seller={group}>
        <span>{group && describeLevel(group)}</span>
      </ShopItem>
      <div className="tab-strip">
        {Object.entries(TABS).map(([name, label]) => (
          <button key={name} type="button" aria-pressed={tab === name} onClick={() => setTab(name as Tab)}>
            {t(`tab_${name}`, label)}
          </button>
        ))}
      </div>
      {tab === 'wallet' && <SavedCardsList payOverdueInvoice={order && isOverdue ? payOverdueMonth(order) : undefined} />}
      {tab === 'payment_history' && <PaymentHistoryList groupId={groupId} />}
      {tab === 'subscription' &&
        (order ? (
          <Subscription order={order} isGroupFree={group?.products?.length === 0} openWallet={() => setTab('wallet')} />
        ) : orders.data ? (
          <EmptyState customClass="shop-empty" declaration={t('no_subscription', 'There are no monthly payments here.')}>
            {latestOrder?.productInstances?.length ? (
              <Button variant="secondary" onClick={() => newModal(<TicketViewer groupId={groupId} />, TICKET_MODAL)}>
                {t('view_ticket', 'View Ticket')}
              </Button>
            ) : null}
            {monthlyProduct && (
              <Button onClick={() => replaceModal(<Checkout group={{ _id: groupId }} product={monthlyProduct} quantity={1} />, SHOP_MODAL)}>
                {t('subscribe', 'Subscribe')}
              </Button>
            )}
          </EmptyState>
        ) : orders.error ? (
          <LoadFailure error={orders.error} retry={orders.refetch} />
        ) : (
          <LoadingIndicator shape="rows" />
        ))}
    </ShopFrame>
  )
}

interface SubscriptionProps {
  order: MembershipOrder
  isGroupFree: boolean
  openWallet(): void
}

function Subscription({ order, isGroupFree, openWallet }: SubscriptionProps) {
  const { t } = useTranslation('common', { keyPrefix: 'commerce' })
  const { label, color } = getSubscriptionHeading(order)
  return (
    <>
      <section className="subscription">
        <h3 style={{ color }}>{label}</h3>
        <div className="shop-row">
          <span>{t('fee', 'Membership fee')}</span>
          <span>
            <Price amount={order.subscription?.amount ?? 0} /> {t('per_month', 'per Month')}
          </span>
        </div>
        <p>{describeNextDate(order, isGroupFree)}</p>
      </section>
      <SubscriptionActionButton order={order} openWallet={openWallet} />
    </>
  )
}
