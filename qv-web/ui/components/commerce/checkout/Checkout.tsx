import { useCurrentUser } from 'qv-core/client/currentUser'
import { useGetEventGroupQuery } from 'qv-core/graphql/user/generated/queries'
import { userSessionStorage } from 'qv-core/utilities/userSessionStorage'
import { useEffect, useEffectEvent, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { EmptyState } from '../../../dsc/feedback/EmptyState'
import { LoadFailure } from '../../../dsc/feedback/LoadFailure'
import { LoadingIndicator } from '../../../dsc/feedback/LoadingIndicator'
import { useModal } from '../../../dsc/overlay/useModal'
import ClaimAccountBanner from '../../account/claim/ClaimAccountBanner'
import { canClaimAccount } from '../../account/userKinds'
import { isEventPast } from '../../event/eventDates'
import { ShopFrame } from '../ShopFrame'
import { CheckoutPayment } from './CheckoutPayment'
import { type Customer, customerFrom, fillFromAccount } from './customer'
import { OrderDetails } from './OrderDetails'
import type { AppliedCode, PlacedOrder } from './purchase'

export interface CheckoutProps {
  group: { _id: string }
  product?: { _id: string } | null
  quantity: number
  /** Applied automatically if it is valid. */
  couponCode?: string
}

/** The checkout for one product: first the order details, then the payment. */
export default function Checkout({ group: { _id }, product, quantity: initialQuantity, couponCode }: CheckoutProps) {
  const { t } = useTranslation('common', { keyPrefix: 'commerce' })
  const { closeAllModals } = useModal()
  const { currentUser } = useCurrentUser()
  const { data, error, refetch } = useGetEventGroupQuery({ variables: { _id } })
  const [quantity, setQuantity] = useState<number | false>(initialQuantity || 1)
  const [discount, setDiscount] = useState<AppliedCode>()
  // Keeps the typed customer data in this tab, so that it survives a reload.
  const customerStorage = userSessionStorage(currentUser?._id ?? '', 'customer')
  const [typed, setTyped] = useState<Customer>(() => ({
    ...customerFrom(null),
    phoneNumber: currentUser?.paymentSettings?.stripeCustomer?.phone ?? '',
    ...JSON.parse(customerStorage.read() || '{}'),
  }))
  // Delete a visitor's data when they close the checkout, as others may use the same computer. A reload doesn't run this cleanup.
  const discardCustomer = useEffectEvent(() => {
    if (!currentUser) customerStorage.write('')
  })
  useEffect(() => () => discardCustomer(), [])
  const [order, setOrder] = useState<PlacedOrder>()
  const [suggestedCode, setSuggestedCode] = useState(couponCode)

  const group = data?.groupById
  const offer = group && !isEventPast(group) ? group.products?.find((each) => each._id === product?._id) : undefined
  if (group && order) return <CheckoutPayment group={group} order={order} goBack={() => setOrder(undefined)} />
  if (group && offer && canClaimAccount(currentUser)) {
    return (
      <ShopFrame title={t('checkout', 'Checkout')} onClose={closeAllModals}>
        <ClaimAccountBanner />
      </ShopFrame>
    )
  }
  if (group && offer) {
    const state = {
      quantity,
      setQuantity,
      discount,
      setDiscount,
      customer: fillFromAccount(typed, customerFrom(currentUser)),
      setCustomer(customer: Customer) {
        setTyped(customer)
        customerStorage.write(JSON.stringify(customer))
      },
    }
    const proceed = (newOrder: PlacedOrder) => {
      setOrder(newOrder)
      customerStorage.write('')
      // Don't apply the suggested code again after going back from the payment.
      setSuggestedCode(undefined)
    }
    return <OrderDetails {...state} suggestedCode={suggestedCode} group={group} offer={offer} onPlaced={proceed} />
  }
  return (
    <ShopFrame title={t('checkout', 'Checkout')} onClose={closeAllModals}>
      {error ? (
        <LoadFailure error={error} retry={refetch} />
      ) : data ? (
        <EmptyState type="nocontent" customClass="shop-empty" declaration={t('not_for_sale', 'This is no longer for sale.')} />
      ) : (
        <LoadingIndicator shape="rows" />
      )}
    </ShopFrame>
  )
}
