import { withQuery } from 'qv-core/config/addresses'
import { useCreateCustomerOrderMutation } from 'qv-core/graphql/user/generated/mutations'
import { calculateOrderTotal } from 'qv-core/rules/money'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { Button } from '../../../dsc/button/Button'
import { IncrementStepper } from '../../../dsc/input/IncrementStepper'
import { useModal } from '../../../dsc/overlay/useModal'
import { useChange } from '../../generic/useChange'
import { isEventGroup, type KnownGroup } from '../../group/group'
import { ShopFrame } from '../ShopFrame'
import { CheckoutItem, CheckoutTotal } from './CheckoutItem'
import { CustomerDetailsForm } from './CustomerDetailsForm'
import { type Customer, type Faults, findFaults, REFUSED_FIELDS } from './customer'
import { DiscountCode } from './DiscountCode'
import { type AppliedCode, isSubscription, type Offer, type PlacedOrder } from './purchase'

interface OrderDetailsProps {
  group: KnownGroup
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

/** What is bought, how many, and by whom. */
export function OrderDetails(props: OrderDetailsProps) {
  const { group, offer, quantity, setQuantity, discount, suggestedCode, setDiscount, customer, setCustomer, onPlaced } = props
  const { t } = useTranslation('common', { keyPrefix: 'commerce' })
  const { closeAllModals } = useModal()
  const [faults, setFaults] = useState<Faults>({})
  const [code, setCode] = useState(discount?.code ?? suggestedCode ?? '')
  const [isCodeForgotten, setIsCodeForgotten] = useState(false)
  const [createOrder] = useCreateCustomerOrderMutation()
  const isEvent = isEventGroup(group)
  const original = calculateOrderTotal(offer.price ?? 0, quantity || 0)
  const amount = calculateOrderTotal(offer.price ?? 0, quantity || 0, discount?.percentage)

  const [place, { isRunning, failure, refusal }] = useChange(
    async () => {
      const { name, email, phoneNumber: phone } = customer
      const purchaseRequests = [{ productId: offer._id, quantity: quantity || 0, couponCode: discount?.code }]
      const { data } = await createOrder({
        variables: { input: { customerDetails: { name, email, phone }, purchaseRequests }, allowDuplicatePurchases: !isEvent },
      })
      const { _id, paymentIntent } = data!.createOrder!
      onPlaced({
        _id,
        clientSecret: paymentIntent!.client_secret!,
        amount: paymentIntent!.amount!,
        expected: amount,
        original,
        product: offer,
        quantity: quantity || 0,
      })
    },
    { showsFailure: true },
  )

  function goOn() {
    const found = findFaults(customer, quantity)
    setFaults(found)
    const isForgotten = isEvent && code !== '' && !discount
    setIsCodeForgotten(isForgotten)
    if (Object.keys(found).length === 0 && !isForgotten) place()
  }

  const refused = refusal && !isRunning ? REFUSED_FIELDS[refusal] : undefined
  return (
    <form
      noValidate
      onSubmit={(event) => {
        event.preventDefault()
        goOn()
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
        {faults.quantity && (
          <p role="alert" className="shop-fault">
            {faults.quantity}
          </p>
        )}
        {isEvent && (
          <DiscountCode
            {...{ code, setCode }}
            productId={offer._id}
            isForgotten={isCodeForgotten}
            suggested={suggestedCode}
            applied={discount}
            onChange={setDiscount}
          />
        )}
        <CustomerDetailsForm
          customer={customer}
          onChange={(changed) => {
            setCustomer(changed)
            setFaults({})
          }}
          faults={refused ? { ...faults, [refused]: failure } : faults}
          taken={refused}
          returnTo={withQuery(`/g/${group._id}/tickets/${offer._id}/${quantity || 1}`, { code: discount?.code })}
        />
        {failure && !isRunning && !refused && (
          <p role="alert" className="shop-fault">
            {failure}
          </p>
        )}
        <CheckoutTotal amount={amount} original={original} />
      </ShopFrame>
    </form>
  )
}
