import { useCurrentUser } from 'qv-core/client/currentUser'
import { GroupAction } from 'qv-core/graphql/generated/schemaTypes'
import {
  useGetEventGroupQuery,
  useGetProductInstancesForUserForGroupQuery,
  useGetUserOrdersForGroupQuery,
} from 'qv-core/graphql/user/generated/queries'
import { type ReactNode, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { useNavigate } from 'react-router'
import { Button } from '../../dsc/button/Button'
import { LoadFailure } from '../../dsc/feedback/LoadFailure'
import { LoadingIndicator } from '../../dsc/feedback/LoadingIndicator'
import { useModal } from '../../dsc/overlay/useModal'
import { isEventPast } from '../event/eventDates'
import { isMerchantReady } from '../event/sellsTickets'
import { MEMBERSHIP_MODAL_TYPE, SHOP_MODAL, TICKET_MODAL } from '../group/actions/modalOptions'
import { type GroupDetails, isEventGroup } from '../group/group'
import Checkout, { type CheckoutProps } from './checkout/Checkout'
import { isSubscription } from './checkout/purchase'
import { Price } from './Price'
import { ShopFrame } from './ShopFrame'
import { ShopItem } from './ShopItem'
import { GroupPaymentsPanel, ManageMembership } from './screens'
import TicketViewer from './tickets/TicketViewer'

const BLOCKING_ACTIONS: readonly GroupAction[] = [
  GroupAction.PurchaseParentAccess,
  GroupAction.RequestToPurchaseAccess,
  GroupAction.RequestJoinGroup,
  GroupAction.CancelRequestJoinGroup,
]

/** Some groups require an approval, or access to their parent group, before people can buy. */
function canBuy({ groupActionsAllowed: allowed, subtype }: GroupDetails, isLoggedIn: boolean) {
  if (!isLoggedIn && subtype === 'event') return allowed?.includes(GroupAction.LoggedOutPurchaseAccess)
  return !allowed?.some((action) => BLOCKING_ACTIONS.includes(action))
}

interface ShoppingCartModalProps {
  groupId: string
  /** Whether this component is the content of a modal. If so, the checkout replaces it; otherwise, the checkout opens a new modal. */
  isModal?: boolean
}

/** The products of a group, or those that the user has already bought. */
export default function ShoppingCartModal({ groupId, isModal = false }: ShoppingCartModalProps) {
  const { t } = useTranslation('common', { keyPrefix: 'commerce' })
  const { t: tItem } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.card.shoppingCart.shoppingCartItem' })
  const { currentUser } = useCurrentUser()
  const { newModal, closeModal } = useModal()
  const { data, error, refetch } = useGetEventGroupQuery({ variables: { _id: groupId } })
  const [checkout, setCheckout] = useState<ReactNode>()
  if (checkout) return checkout

  const group = data?.groupById
  if (!group) {
    return (
      <ShopFrame title={t('tickets', 'Tickets')} onClose={isModal ? closeModal : undefined}>
        {error ? <LoadFailure error={error} retry={refetch} /> : !data && <LoadingIndicator shape="rows" />}
      </ShopFrame>
    )
  }

  const buy = (product: { _id: string }) => {
    const purchase = { group, product, quantity: 1 }
    const screen = currentUser ? <Checkout {...purchase} /> : <CheckoutChoice {...purchase} />
    if (isModal) setCheckout(screen)
    else newModal(screen, SHOP_MODAL)
  }
  const { doesSellMembership, currentUserOwnsMembership } = group
  const isEvent = isEventGroup(group)
  const isAdmin = group.currentUserIsAdmin || group.currentUserIsDirectAdmin
  const isAvailable = doesSellMembership && !isEventPast(group) && canBuy(group, Boolean(currentUser))
  return (
    <ShopFrame title={isEvent ? t('tickets', 'Tickets') : t('products', 'Membership')} onClose={isModal ? closeModal : undefined}>
      {isAdmin && !doesSellMembership && !isMerchantReady(group) && (
        <Button variant="secondary" onClick={() => newModal(<GroupPaymentsPanel groupId={groupId} />)}>
          {t('activate_merchant_account', 'Activate Merchant Account')}
        </Button>
      )}
      {currentUserOwnsMembership ? (
        <OwnedTicketItem group={group} />
      ) : (
        group.products?.map((product) => (
          <ShopItem key={product._id} name={product.name} seller={group}>
            {product.description && <p>{product.description}</p>}
            <div className="shop-row">
              <span>
                <Price amount={product.price ?? 0} /> {isSubscription(product) && t('per_month', 'per Month')}
              </span>
              <Button size="small" disabled={!isAvailable} aria-description={product.name ?? undefined} onClick={() => buy(product)}>
                {isAvailable ? tItem('purchase', 'Purchase') : tItem('unavailable', 'Unavailable')}
              </Button>
            </div>
          </ShopItem>
        ))
      )}
      {!currentUserOwnsMembership && !group.products?.length && (
        <p className="shop-notice">{t('nothing_sold', 'Nothing is for sale yet.')}</p>
      )}
    </ShopFrame>
  )
}

/** A ticket or membership that the user already has. */
function OwnedTicketItem({ group }: { group: GroupDetails }) {
  const { t } = useTranslation('common', { keyPrefix: 'commerce' })
  const { newModal } = useModal()
  const variables = { groupId: group._id }
  const tickets = useGetProductInstancesForUserForGroupQuery({ variables }).data?.getProductInstancesForUserForGroup
  const orders = useGetUserOrdersForGroupQuery({ variables }).data?.getOrdersForUserForGroup
  return (
    <ShopItem name={(tickets?.[0]?.product ?? orders?.[0]?.products?.[0])?.name} seller={group}>
      <p>{t('yours', 'You have already bought this')}</p>
      {isEventGroup(group) ? (
        <Button size="small" onClick={() => newModal(<TicketViewer groupId={group._id} />, TICKET_MODAL)}>
          {t('view_ticket', 'View Ticket')}
        </Button>
      ) : (
        <Button size="small" onClick={() => newModal(<ManageMembership group={group} />, SHOP_MODAL, MEMBERSHIP_MODAL_TYPE)}>
          {t('manage_membership', 'Manage Membership')}
        </Button>
      )}
    </ShopItem>
  )
}

/** Lets a visitor log in or continue as a guest. */
function CheckoutChoice({ group, product, quantity }: CheckoutProps) {
  const { t } = useTranslation('common', { keyPrefix: 'commerce' })
  const { closeAllModals } = useModal()
  const navigate = useNavigate()
  const [isGuest, setGuest] = useState(false)
  if (isGuest) return <Checkout group={group} product={product} quantity={quantity} />

  function logIn() {
    closeAllModals()
    navigate(`/login?returnTo=/g/${group._id}/tickets/${product?._id}/${quantity}`)
  }
  return (
    <ShopFrame title={t('checkout', 'Checkout')} onClose={closeAllModals}>
      <div className="checkout-choice">
        <section>
          <h3>{t('member_checkout', 'Member Checkout')}</h3>
          <p>{t('please_login', 'Please login to your existing account to proceed.')}</p>
          <Button onClick={logIn}>{t('login', 'Login')}</Button>
        </section>
        <section>
          <h3>{t('guest_checkout', 'Guest Checkout')}</h3>
          <p>
            {t(
              'guest_explanation',
              'If you checkout as a guest, you can later claim your account through the email associated with your purchase.',
            )}
          </p>
          <Button variant="secondary" onClick={() => setGuest(true)}>
            {t('continue_as_guest', 'Continue as Guest')}
          </Button>
        </section>
      </div>
    </ShopFrame>
  )
}
