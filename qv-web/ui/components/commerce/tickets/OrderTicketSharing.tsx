import { useGetOrderByIdQuery } from 'qv-core/graphql/user/generated/queries'
import { useTranslation } from 'react-i18next'
import { LoadFailure } from '../../../dsc/feedback/LoadFailure'
import { LoadingIndicator } from '../../../dsc/feedback/LoadingIndicator'
import { useModal } from '../../../dsc/overlay/useModal'
import { ShopFrame } from '../ShopFrame'
import { TicketSharing } from './TicketSharing'

/** Transfers the tickets of an order that can still be transferred. */
export default function OrderTicketSharing({ orderId }: { orderId: string }) {
  const { t } = useTranslation('common', { keyPrefix: 'commerce' })
  const { closeModal } = useModal()
  const { data, error, refetch } = useGetOrderByIdQuery({ variables: { _id: orderId }, fetchPolicy: 'network-only' })
  const tickets = data?.getOrder?.productInstances
  if (tickets) return <TicketSharing tickets={tickets.filter(({ transferToken }) => transferToken)} />
  return (
    <ShopFrame title={t('transfer_tickets', 'Transfer Tickets')} onClose={closeModal}>
      {error ? <LoadFailure error={error} retry={refetch} /> : <LoadingIndicator shape="rows" />}
    </ShopFrame>
  )
}
