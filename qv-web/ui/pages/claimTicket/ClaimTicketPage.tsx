import { useCurrentUser } from 'qv-core/client/currentUser'
import { getSessionToken } from 'qv-core/client/sessionToken'
import { useClaimTicketMutation } from 'qv-core/graphql/user/generated/mutations'
import { useGetProductInstanceByIdQuery, useValidateProductInstanceTokenQuery } from 'qv-core/graphql/user/generated/queries'
import { useTranslation } from 'react-i18next'
import { Navigate, useNavigate, useParams } from 'react-router'
import { SellerCover } from '../../components/commerce/ShopItem'
import { ShopMessage } from '../../components/commerce/ShopMessage'
import { eventOf } from '../../components/commerce/seller'
import { EventDetailsList } from '../../components/event/EventDetailsList'
import { EventPrivacyBubble } from '../../components/event/EventGroupSummary'
import { NotFoundPage } from '../../components/generic/NotFoundPage'
import { useAction } from '../../components/generic/useAction'
import { useLogoutAction } from '../../components/navigation/useLogout'
import { CHECKBOX_ANIMATION } from '../../dsc/animation/drawings'
import { Button, ButtonLink } from '../../dsc/button/Button'
import { LoadFailure } from '../../dsc/feedback/LoadFailure'
import { LoadingIndicator } from '../../dsc/feedback/LoadingIndicator'
import { Avatar } from '../../dsc/image/Avatar'
import { useModal } from '../../dsc/overlay/useModal'
import './ClaimTicketPage.css'

/** Lets a user with the link claim a ticket, if nobody else has done so. */
export default function ClaimTicketPage() {
  const { t } = useTranslation('common', { keyPrefix: 'commerce' })
  const { ticketId = '', token = '' } = useParams()
  const { currentUser } = useCurrentUser()
  const { newModal } = useModal()
  const validation = useValidateProductInstanceTokenQuery({
    variables: { productInstanceId: ticketId, token },
    fetchPolicy: 'network-only',
  })
  const { data, error, refetch } = useGetProductInstanceByIdQuery({ variables: { productInstanceId: ticketId, token } })
  const [claimTicket] = useClaimTicketMutation({ refetchQueries: ['CurrentUserSimple'] })
  const ticket = data?.getProductInstance
  const event = eventOf(ticket)

  const [claim, claiming] = useAction(
    async () => {
      await claimTicket({ variables: { productInstanceId: ticketId, token } })
      newModal(<TicketClaimedModal eventId={event?._id} />)
    },
    { confirm: t('ask_claim', 'Are you sure want to claim this ticket?') },
  )

  const failure = validation.error ?? error
  if (failure) return <LoadFailure error={failure} retry={() => Promise.all([validation.refetch(), refetch()])} />
  // Wait for the current user, as the ticket may be their own.
  if (!validation.data || !data || (getSessionToken() && !currentUser)) return <LoadingIndicator shape="rows" />
  const login = `/login?mode=email&returnTo=/claim-ticket/${ticketId}/${token}`
  // After a successful claim, the page stays as it was behind the confirmation.
  if (!ticket || (!validation.data.validateProductInstanceToken && !claiming.isDone)) {
    const isHolder = ticket?.owner && ticket.owner._id === currentUser?._id
    if (isHolder && event) return <Navigate replace to={`/g/${event._id}?showTickets=true`} />
    return (
      <NotFoundPage
        instruction={
          isHolder
            ? t('seller_gone', 'This has been cancelled.')
            : t('claimed_or_unknown', 'This ticket has already been claimed, its event was cancelled, or the link is incomplete.')
        }
      >
        {!currentUser && <ButtonLink to={login}>{t('claimed_by_you', 'Log in to see your ticket')}</ButtonLink>}
      </NotFoundPage>
    )
  }

  const details = event?.eventOverviewDetails
  return (
    <article className="claim-ticket">
      <SellerCover seller={event} width={620} />
      <h1>{t('claim_ticket', 'Claim Ticket')}</h1>
      <p>{`${ticket.purchaser?.profile?.full_name ?? 'Somebody'} has sent you a ticket, would you like to attend?`}</p>
      <section>
        <EventPrivacyBubble eventPrivacy={event?.settings?.protectionLevel} />
        <h2 dir="auto">{event?.profile?.full_name}</h2>
        <strong dir="auto">{ticket.product?.name}</strong>
        {details && <EventDetailsList event={details} />}
      </section>
      <p>{t('after_claiming', 'After claiming this ticket, you will be added as an attendee to the event.')}</p>
      {currentUser ? (
        <>
          <LoggedInAs />
          {currentUser._id !== ticket.purchaser?._id && (
            <Button loading={claiming.isRunning} disabled={claiming.isDone} onClick={claim}>
              {t('claim_ticket', 'Claim Ticket')}
            </Button>
          )}
        </>
      ) : (
        <>
          <ButtonLink to={`/create-account/${ticketId}/${token}`}>{t('create_and_claim', 'Create Account & Claim Ticket')}</ButtonLink>
          <div className="claim-ticket-person">
            <span>{t('logged_out', 'You are logged out')}</span>
            <ButtonLink variant="secondary" size="small" to={login}>
              {t('login', 'Login')}
            </ButtonLink>
          </div>
        </>
      )}
    </article>
  )
}

function LoggedInAs() {
  const { t } = useTranslation('common', { keyPrefix: 'commerce' })
  const { currentUser } = useCurrentUser()
  const [logout, { isRunning }] = useLogoutAction()
  const { full_name, picture } = currentUser?.profile ?? {}
  return (
    <div className="claim-ticket-person">
      <Avatar name={full_name} picture={picture} />
      <span>
        {t('logged_in_as', 'You are logged in as')} <strong dir="auto">{full_name}</strong>
      </span>
      <Button variant="quiet" size="small" loading={isRunning} onClick={logout}>
        {t('logout', 'Logout')}
      </Button>
    </div>
  )
}

function TicketClaimedModal({ eventId }: { eventId?: string }) {
  const { t } = useTranslation('common', { keyPrefix: 'commerce' })
  const { closeModal } = useModal()
  const navigate = useNavigate()
  return (
    <ShopMessage animation={CHECKBOX_ANIMATION} title={t('ticket_claimed', 'Ticket Claimed Successfully!')}>
      <Button
        onClick={() => {
          closeModal()
          navigate(`/g/${eventId}`)
        }}
      >
        {t('view_event', 'View Event')}
      </Button>
    </ShopMessage>
  )
}
