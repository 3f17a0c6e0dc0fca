import { useCurrentUser } from 'qv-core/client/currentUser'
import { useRSVPToEventMutation } from 'qv-core/graphql/card/generated/mutations'
import type { EventRSVP } from 'qv-core/graphql/generated/schemaTypes'
import { unsentText } from 'qv-core/utilities/unsentText'
import { useEffect, useEffectEvent, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { useNavigate } from 'react-router'
import { Button } from '../../../dsc/button/Button'
import { SIDEBAR_EVENT_OLD } from '../../../dsc/sidebar/sidebarTypes'
import { useWayBack } from '../../account/useWayBack'
import { DisplayCalendarWidget } from '../../event/DisplayCalendarWidget'
import { EventDetailsList } from '../../event/EventDetailsList'
import { isEventPast } from '../../event/eventDates'
import { RsvpButton } from '../../event/RsvpButton'
import { getCardRsvpStatus, getRsvpMenuItems } from '../../event/rsvp'
import { useChange } from '../../generic/useChange'
import { useDrawer } from '../../sidebar/useDrawer'
import type { ContentCard } from '../contentCard'
import { CoverCard } from './CoverCard'

/** An event that lives in the card itself. */
export default function EventItem({ card }: { card: ContentCard }) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.card.mediaCard.bodyItems.eventItem' })
  const { openDrawer } = useDrawer()
  const { title, media, eventOverviewDetails: details } = card
  const { dates, date, headline } = details ?? {}
  const showDetails = () =>
    openDrawer(SIDEBAR_EVENT_OLD, { eventCard: card, eventData: details, eventImage: media?.thumb, initialView: 'details' }, 'shrink')

  return (
    <CoverCard title={title} picture={media?.thumb} badge={<DisplayCalendarWidget dates={dates} date={date} />}>
      {headline && <span className="cover-card-eyebrow">{headline}</span>}
      <h3 dir="auto">{title}</h3>
      {details && <EventDetailsList event={details} />}
      <div className="cover-card-actions">
        <Button variant="secondary" title={t('view_full_posting', 'View full posting')} onClick={showDetails}>
          {t('details', 'Details')}
        </Button>
        {!isEventPast(card) && <CardRsvpButton card={card} />}
      </div>
    </CoverCard>
  )
}

function CardRsvpButton({ card }: { card: ContentCard }) {
  const { t } = useTranslation()
  const { currentUser } = useCurrentUser()
  const wayTo = useWayBack()
  const navigate = useNavigate()
  const [rsvpToEvent] = useRSVPToEventMutation()
  const [send] = useChange((status: EventRSVP) => rsvpToEvent({ variables: { cardUrl: card._id, status } }))
  const [kept] = useState(() => unsentText('', `answer ${card._id}`))
  function answer(status: EventRSVP) {
    if (currentUser) return send(status)
    kept.keep(status)
    navigate(wayTo('/login', { mode: 'email' }))
  }
  // What a visitor has answered counts when he comes back from the login.
  const sendKept = useEffectEvent(() => {
    const status = kept.read()
    kept.keep('')
    if (status) send(status as EventRSVP)
  })
  useEffect(() => {
    if (currentUser?._id) sendKept()
  }, [currentUser?._id])
  const externalLink = card.eventSettings?.rsvpLink ?? card.eventOverviewDetails?.rsvpLink
  if (externalLink) return <RsvpButton externalLink={externalLink} />

  const rsvpStatus = getCardRsvpStatus(card, currentUser)
  return <RsvpButton rsvpStatus={rsvpStatus} dropdownMenuItems={getRsvpMenuItems(rsvpStatus, answer, t)} />
}
