import { useCurrentUser } from 'qv-core/client/currentUser'
import type { TicketFragment } from 'qv-core/graphql/user/generated/fragments'
import { useGetOrderByIdQuery, useGetProductInstancesForUserForGroupQuery } from 'qv-core/graphql/user/generated/queries'
import { useRef, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { useNavigate } from 'react-router'
import { Button } from '../../../dsc/button/Button'
import { IconButton } from '../../../dsc/button/IconButton'
import { EmptyState } from '../../../dsc/feedback/EmptyState'
import { LoadFailure } from '../../../dsc/feedback/LoadFailure'
import { LoadingIndicator } from '../../../dsc/feedback/LoadingIndicator'
import { ChevronLeftIcon, ChevronRightIcon } from '../../../dsc/icons'
import { Avatar } from '../../../dsc/image/Avatar'
import { CENTERED } from '../../../dsc/overlay/modalTypes'
import { useModal } from '../../../dsc/overlay/useModal'
import { HorizontalNavHeader } from '../../../dsc/pager/HorizontalNavHeader'
import { getVisiblePage, scrollToPage } from '../../../dsc/pager/pageStrip'
import { formatEventDateRange, formatEventTimeLabel } from '../../event/eventDates'
import { ShopFrame } from '../ShopFrame'
import { SellerCover, SellerDeleted } from '../ShopItem'
import { eventOf, sellerOf } from '../seller'
import { QrCode } from './QrCode'
import { TicketSharing } from './TicketSharing'
import './tickets.css'
import { getTransferState, TicketTransferState } from './ticketTransfer'

interface TicketViewerProps {
  orderId?: string
  groupId?: string
}

/** The tickets of an order, or the user's tickets for an event. */
export default function TicketViewer({ orderId = '', groupId = '' }: TicketViewerProps) {
  const { t } = useTranslation('common', { keyPrefix: 'commerce' })
  const { closeModal } = useModal()
  const { currentUser } = useCurrentUser()
  const order = useGetOrderByIdQuery({ variables: { _id: orderId }, skip: !orderId })
  const owned = useGetProductInstancesForUserForGroupQuery({ variables: { groupId }, skip: !groupId })
  const { error, loading, refetch } = orderId ? order : owned
  const tickets = order.data?.getOrder?.productInstances ?? owned.data?.getProductInstancesForUserForGroup
  return (
    <ShopFrame title={t('your_tickets', 'Your tickets')} onClose={closeModal}>
      {tickets?.length ? (
        <TicketPager tickets={tickets} />
      ) : error ? (
        <LoadFailure error={error} retry={refetch} />
      ) : loading ? (
        <LoadingIndicator shape="rows" />
      ) : (
        <EmptyState
          type="nocontent"
          customClass="shop-empty"
          declaration={t('no_ticket', 'No Ticket Found!')}
          // Name the current account, as several people may share a device.
          instruction={
            order.data?.getOrder === null &&
            t('others_purchase', 'This purchase belongs to another account. You are logged in as {{name}}.', {
              name: currentUser?.profile?.full_name,
            })
          }
        />
      )}
    </ShopFrame>
  )
}

/** Shows several tickets side by side, one per page. */
function TicketPager({ tickets }: { tickets: TicketFragment[] }) {
  const { t } = useTranslation('common', { keyPrefix: 'commerce' })
  const { currentUser } = useCurrentUser()
  const { newModal, closeAllModals } = useModal()
  const navigate = useNavigate()
  const row = useRef<HTMLDivElement>(null)
  const [index, setIndex] = useState(0)
  const ticket = tickets[Math.min(index, tickets.length - 1)]!
  const transfer = getTransferState(ticket, currentUser?._id)
  const event = eventOf(ticket)

  const scrollPages = (step: number) => scrollToPage(row.current!, index + step)
  return (
    <>
      {tickets.length > 1 && (
        <div className="ticket-pager">
          <IconButton data-repeatable label={t('previous', 'Previous')} disabled={index === 0} onClick={() => scrollPages(-1)}>
            <ChevronLeftIcon />
          </IconButton>
          <HorizontalNavHeader tag="div" currentPage={index} pages={tickets.map(() => false)} showCurrentPage />
          <IconButton data-repeatable label={t('next', 'Next')} disabled={index === tickets.length - 1} onClick={() => scrollPages(1)}>
            <ChevronRightIcon />
          </IconButton>
        </div>
      )}
      <div ref={row} className="ticket-row" onScroll={({ currentTarget }) => setIndex(getVisiblePage(currentTarget))}>
        {tickets.map((each) => (
          <TicketItem key={each._id} ticket={each} />
        ))}
      </div>
      <footer>
        {event && (
          <Button
            variant="secondary"
            onClick={() => {
              closeAllModals()
              navigate(`/g/${event._id}`)
            }}
          >
            {event.subtype === 'event' ? t('view_event', 'View Event') : t('view_group', 'View Group')}
          </Button>
        )}
        {transfer === TicketTransferState.AllowTransfer && (
          <Button onClick={() => newModal(<TicketSharing tickets={[ticket]} />, { hideButton: true }, CENTERED)}>
            {t('transfer', 'Transfer')}
          </Button>
        )}
        {event && transfer === TicketTransferState.DisableTransfer && <Button disabled>{t('transferred', 'Transferred')}</Button>}
      </footer>
    </>
  )
}

function TicketItem({ ticket }: { ticket: TicketFragment }) {
  const { t } = useTranslation('common', { keyPrefix: 'commerce' })
  const { currentUser } = useCurrentUser()
  const isTransferred = currentUser && ticket.owner?._id !== currentUser._id
  const seller = sellerOf(ticket.product)
  const details = eventOf(ticket)?.eventOverviewDetails
  const range = details?.dates?.[0]
  const { full_name, picture } = ticket.owner?.profile ?? {}
  return (
    <article className="ticket-item">
      <SellerCover seller={seller} width={500} />
      <Avatar name={full_name} picture={picture} size={56} />
      <h3 dir="auto">{ticket.product?.name}</h3>
      <p dir="auto">{seller?.profile?.full_name}</p>
      {seller?.isDeleted ? (
        <SellerDeleted />
      ) : isTransferred ? (
        <p>{t('handed_on', 'You have passed this ticket on.')}</p>
      ) : (
        <QrCode text={ticket._id} />
      )}
      <small>ticket#{ticket._id}</small>
      {range && <p>{formatEventDateRange(range)}</p>}
      {details && (details.displayStartTime || details.displayEndTime) && <p>{formatEventTimeLabel(details)}</p>}
    </article>
  )
}
