import { useCurrentUser } from 'qv-core/client/currentUser'
import { useTranslation } from 'react-i18next'
import { Button } from '../../../dsc/button/Button'
import { SIDEBAR_EVENT_OLD } from '../../../dsc/sidebar/sidebarTypes'
import { DisplayCalendarWidget } from '../../event/DisplayCalendarWidget'
import { EventDetailsList } from '../../event/EventDetailsList'
import { formatEventDateRange, isEventPast } from '../../event/eventDates'
import { RsvpButton } from '../../event/RsvpButton'
import { getCardRsvpStatus, getRsvpLink, getRsvpMenuItems } from '../../event/rsvp'
import { useCardRsvp } from '../../event/useCardRsvp'
import { useDrawer } from '../../sidebar/useDrawer'
import { CardTitle } from '../CardTitle'
import type { ContentCard } from '../contentCard'
import { CoverCard } from './CoverCard'

/** An event whose data is stored in the card itself. */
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
      <CardTitle>{title}</CardTitle>
      {details && <EventDetailsList event={details} day={formatEventDateRange(dates?.[0] ?? { startDate: date, endDate: date })} />}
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
  const [answer, isAnswering] = useCardRsvp(card._id)
  const externalLink = getRsvpLink(card)
  if (externalLink) return <RsvpButton externalLink={externalLink} />

  const rsvpStatus = getCardRsvpStatus(card, currentUser)
  return <RsvpButton rsvpStatus={rsvpStatus} isAnswering={isAnswering} dropdownMenuItems={getRsvpMenuItems(rsvpStatus, answer, t)} />
}
