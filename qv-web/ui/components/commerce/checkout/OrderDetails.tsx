import { useCurrentUser } from 'qv-core/client/currentUser'
import { withQuery } from 'qv-core/config/urls'
import { useCreateCustomerOrderMutation } from 'qv-core/graphql/user/generated/mutations'
import { calculateOrderTotal } from 'qv-core/rules/money'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { Button } from '../../../dsc/button/Button'
import { IncrementStepper } from '../../../dsc/input/IncrementStepper'
import { useModal } from '../../../dsc/overlay/useModal'
import { useAction } from '../../generic/useAction'
import { type GroupDetails, isEventGroup } from '../../group/group'
import { ShopFrame } from '../ShopFrame'
import { CheckoutItem, CheckoutTotal } from './CheckoutItem'
import { CustomerDetailsForm } from './CustomerDetailsForm'
import { type Customer, type CustomerErrors, FIELDS_BY_ERROR, findCustomerErrors } from './customer'
import { DiscountCode } from './DiscountCode'
import { type AppliedCode, isSubscription, type Offer, type PlacedOrder } from './purchase'
import { useDiscountCode } from './useDiscountCode'

interface OrderDetailsProps {
  group: GroupDetails
  offer: Offer
  quantity: number | false
  setQuantity(quantity: number | false): void
  discount?: AppliedCode
  suggestedCode?: string
  setDiscount(discount: AppliedCode | undefined): void
  customer: Customer
  setCustomer(customer: Customer): void
  onPlaced(order: PlacedOrder): void
}

/** The first step of the checkout: product, quantity and buyer. */
export function OrderDetails(props: OrderDetailsProps) {
  const { group, offer, quantity, setQuantity, discount, suggestedCode, setDiscount, customer, setCustomer, onPlaced } = props
  const { t } = useTranslation('common', { keyPrefix: 'commerce' })
  const { closeAllModals } = useModal()
  const { currentUser } = useCurrentUser()
  const [errors, setErrors] = useState<CustomerErrors>({})
  const [createOrder] = useCreateCustomerOrderMutation()
  const isEvent = isEventGroup(group)
  const discountCode = useDiscountCode({
    productId: offer._id,
    suggested: isEvent ? suggestedCode : undefined,
    applied: discount,
    setApplied: setDiscount,
  })
  const original = calculateOrderTotal(offer.price ?? 0, quantity || 0)
  const amount = calculateOrderTotal(offer.price ?? 0, quantity || 0, discount?.percentage)

  const [placeOrder, { isRunning, error, errorCode }] = useAction(
    async () => {
      const applied = await discountCode.getAppliedCode()
      if (applied === false) return
      const { name, email, phoneNumber: phone } = customer
      const purchaseRequests = [{ productId: offer._id, quantity: quantity || 0, couponCode: applied?.code }]
      const { data } = await createOrder({
        variables: { input: { customerDetails: { name, email, phone }, purchaseRequests }, allowDuplicatePurchases: !isEvent },
      })
      const { _id, paymentIntent } = data!.createOrder!
      onPlaced({
        _id,
        isGuest: !currentUser,
        clientSecret: paymentIntent!.client_secret!,
        amount: paymentIntent!.amount!,
        expected: calculateOrderTotal(offer.price ?? 0, quantity || 0, applied?.percentage),
        original,
        product: offer,
        quantity: quantity || 0,
      })
    },
    { showsError: true },
  )

  function submit() {
    const invalid = findCustomerErrors(customer, quantity)
    setErrors(invalid)
    if (Object.keys(invalid).length === 0) placeOrder()
  }

  const failedField = errorCode && !isRunning ? FIELDS_BY_ERROR[errorCode] : undefined
  return (
    <form
      noValidate
      onSubmit={(event) => {
        event.preventDefault()
        submit()
      }}
    >
      <ShopFrame
        title={isSubscription(offer) ? t('subscribe', 'Subscribe') : t('order_details', 'Order Details')}
        onClose={closeAllModals}
        footer={
          <>
            <Button variant="secondary" onClick={closeAllModals}>
              {t('cancel', 'Cancel')}
            </Button>
            <Button type="submit" loading={isRunning}>
              {isRunning ? t('processing', 'Processing...') : t('continue', 'Continue')}
            </Button>
          </>
        }
      >
        <CheckoutItem
          group={group}
          offer={offer}
          amount={amount}
          original={original}
          quantity={<IncrementStepper value={quantity} onChange={setQuantity} min={1} max={100} placeholder="qty" />}
        />
        {errors.quantity && !quantity && (
          <p role="alert" className="shop-error">
            {errors.quantity}
          </p>
        )}
        {isEvent && <DiscountCode {...discountCode} />}
        <CustomerDetailsForm
          customer={customer}
          onChange={(changed) => {
            setCustomer(changed)
            setErrors({})
          }}
          errors={failedField ? { ...errors, [failedField]: error } : errors}
          takenField={failedField}
          returnTo={withQuery(`/g/${group._id}/tickets/${offer._id}/${quantity || 1}`, { code: discount?.code })}
        />
        {error && !isRunning && !failedField && (
          <p role="alert" className="shop-error">
            {error}
          </p>
        )}
        <CheckoutTotal amount={amount} original={original} />
      </ShopFrame>
    </form>
  )
}
