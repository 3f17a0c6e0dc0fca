import { useRetryInvoiceMutation } from 'qv-core/graphql/user/generated/mutations'
import { CENTERED } from '../../../dsc/overlay/modalTypes'
import { useModal } from '../../../dsc/overlay/useModal'
import type { MembershipOrder } from './membershipState'
import { RenewalConfirmation } from './RenewalConfirmation'

/** Asks the user to pay the overdue month with a card. */
export function useRenewal() {
  const { newModal } = useModal()
  const [retryInvoice] = useRetryInvoiceMutation()
  return async function renew({ subscriptionInvoices }: MembershipOrder, cardId: string) {
    const invoiceId = subscriptionInvoices?.results?.[0]?.id ?? ''
    const { data } = await retryInvoice({ variables: { invoiceId, paymentMethodId: cardId } })
    const clientSecret = data?.retryInvoice?.payment_intent?.client_secret ?? ''
    newModal(<RenewalConfirmation clientSecret={clientSecret} cardId={cardId} />, { hideButton: true }, CENTERED)
  }
}
