import { useCurrentUser } from 'qv-core/client/currentUser'
import { getQueryParam } from 'qv-core/config/urls'
import { type GetUserOrdersQuery, useGetUserOrdersQuery } from 'qv-core/graphql/user/generated/queries'
import { formatDate } from 'qv-core/utilities/formatDate'
import { useEffect, useEffectEvent } from 'react'
import { useTranslation } from 'react-i18next'
import { useLocation } from 'react-router'
import { Button, ButtonLink } from '../../../dsc/button/Button'
import { EmptyState } from '../../../dsc/feedback/EmptyState'
import { LoadFailure } from '../../../dsc/feedback/LoadFailure'
import { LoadingIndicator } from '../../../dsc/feedback/LoadingIndicator'
import { CENTERED } from '../../../dsc/overlay/modalTypes'
import { useModal } from '../../../dsc/overlay/useModal'
import { MEMBERSHIP_MODAL_TYPE, SHOP_MODAL, TICKET_MODAL } from '../../group/actions/modalOptions'
import { findMembershipOrder } from '../membership/membershipState'
import { Price } from '../Price'
import { ShopItem } from '../ShopItem'
import { ManageMembership } from '../screens'
import { asGroup, sellerOf } from '../seller'
import OrderTicketSharing from '../tickets/OrderTicketSharing'
import TicketViewer from '../tickets/TicketViewer'

type Order = NonNullable<GetUserOrdersQuery['getOrdersForLoggedInUser']>[number]

const STATUSES: Record<string, string> = {
  succeeded: 'Payment Completed',
  canceled: 'Order Canceled',
  processing: 'Payment Pending',
}

export default function OrderHistory() {
  const { t } = useTranslation('common', { keyPrefix: 'commerce' })
  const { search } = useLocation()
  const { newModal } = useModal()
  const { data, error, refetch } = useGetUserOrdersQuery({ variables: { statuses: Object.keys(STATUSES) } })

  const openOrder = useEffectEvent(() => {
    const orderId = getQueryParam('orderId', search)
    if (orderId && getQueryParam('tab', search) === 'purchases') newModal(<TicketViewer orderId={orderId} />, TICKET_MODAL)
  })
  useEffect(() => openOrder(), [])

  if (!data) return error ? <LoadFailure error={error} retry={refetch} /> : <LoadingIndicator shape="rows" />
  const orders = data.getOrdersForLoggedInUser ?? []
  if (orders.length === 0) return <EmptyState type="nocontent" declaration={t('no_purchases', 'No Purchase History Found')} />
  return (
    <section className="order-history">
      <h3>{t('order_history', 'Order History')}</h3>
      {orders.map((order) => (
        <OrderHistoryItem key={order._id} order={order} />
      ))}
    </section>
  )
}

function OrderHistoryItem({ order }: { order: Order }) {
  const { t } = useTranslation('common', { keyPrefix: 'commerce' })
  const { newModal } = useModal()
  const { currentUser } = useCurrentUser()
  const { _id, created, paymentIntent, purchaseRequests, products, productInstances, subscription } = order
  const product = purchaseRequests?.[0]?.product ?? products?.[0]
  const seller = sellerOf(product)
  const group = asGroup(product?.reference)
  const tickets = subscription ? [] : (productInstances ?? [])
  const ticketLabel = tickets.length > 1 ? 'Tickets' : 'Ticket'
  return (
    <article className="order">
      <header className="shop-row">
        <strong>{formatDate(Number(created), 'MMMM D, YYYY')}</strong>
        <small>Order #{paymentIntent?.id?.slice(3)}</small>
      </header>
      <ShopItem name={product?.name} seller={seller}>
        {product?.description && <p>{product.description}</p>}
        <span>{`Quantity: ${purchaseRequests?.[0]?.quantity ?? 1}`}</span>
        <span>{`STATUS: ${STATUSES[paymentIntent?.status ?? ''] ?? ''}`}</span>
      </ShopItem>
      <div className="order-actions">
        {tickets.length > 0 && paymentIntent?.status === 'succeeded' && (
          <Button variant="secondary" size="small" onClick={() => newModal(<TicketViewer orderId={_id} />, TICKET_MODAL)}>
            {`View ${ticketLabel}`}
          </Button>
        )}
        {tickets.some(({ transferToken }) => transferToken) && (
          <Button
            variant="secondary"
            size="small"
            onClick={() => newModal(<OrderTicketSharing orderId={_id} />, { hideButton: true }, CENTERED)}
          >
            {`Transfer ${ticketLabel}`}
          </Button>
        )}
        {/* Admins have no other way to cancel their own subscription: on the group's page, they manage its sales instead. */}
        {group && findMembershipOrder([order]) && (
          <Button
            variant="secondary"
            size="small"
            onClick={() => newModal(<ManageMembership group={group} />, SHOP_MODAL, MEMBERSHIP_MODAL_TYPE)}
          >
            {t('manage_membership', 'Manage Membership')}
          </Button>
        )}
        {group && group.subtype !== 'event' && (
          <ButtonLink variant="secondary" size="small" to={`/g/${group._id}`}>
            {t('view_group', 'View Group')}
          </ButtonLink>
        )}
      </div>
      <footer>
        <h4>{t('payment_information', 'Payment Information')}</h4>
        <span>
          {t('payment_via', 'Payment via')} <img src="/images/cards/stripe.svg" alt="Stripe" width={44} height={18} />
        </span>
        <span dir="auto">{currentUser?.profile?.full_name}</span>
        <span>{t('hidden_card', 'Card *********')}</span>
        <span>
          {t('total', 'Total:')} <Price amount={paymentIntent?.amount ?? 0} />
        </span>
      </footer>
    </article>
  )
}
