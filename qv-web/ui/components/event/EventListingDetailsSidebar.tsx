import { useCurrentUser } from 'qv-core/client/currentUser'
import { GetEventAttendance } from 'qv-core/graphql/card/generated/queries'
import { EventRSVP } from 'qv-core/graphql/generated/schemaTypes'
import { useTranslation } from 'react-i18next'
import { getBackgroundImageSet } from '../../dsc/image/backgroundImageSet'
import { ImageSetBackground } from '../../dsc/image/ImageSetBackground'
import { SmartLink } from '../../dsc/link/SmartLink'
import { Row, RowLink } from '../../dsc/list/Row'
import { sanitizeHtml } from '../../dsc/markdown/sanitizeHtml'
import type { ContentCard } from '../card/contentCard'
import { useFetchCard } from '../card/useFetchCard'
import { PagedList, usePagedList } from '../generic/PagedList'
import type { SidebarPanelProps } from '../sidebar/sidebarPanels'
import { useDrawer } from '../sidebar/useDrawer'
import { AddToCalendarButton } from './AddToCalendarButton'
import { EventDetailsList } from './EventDetailsList'
import './EventListingDetailsSidebar.css'
import './eventText.css'
import { getRsvpLink } from './rsvp'
import type { EventListingOptions } from './screens'

/** Email addresses and links in angle brackets aren't tags, and must not disappear. */
const keepAddresses = (html: string) => html.replace(/<(?=[^\s<>@]+@[^\s<>]+>|https?:)/gi, '&lt;')

/** All details of an event listing, and who attends. */
export default function EventListingDetailsSidebar({ options }: SidebarPanelProps<EventListingOptions>) {
  const { t } = useTranslation()
  // The card in the options may be outdated.
  const card = useFetchCard(options.eventCard.url).data?.cardByUrl ?? options.eventCard
  const details = card.eventOverviewDetails
  // Legacy events have no location settings.
  const isLegacy = details?.eventLocationSettings === null
  const picture = card.media?.thumb ?? options.eventImage
  const [src, srcSet] = getBackgroundImageSet(picture ?? '', 600)
  const text = card.description || card.body || ''
  return (
    <div className="event-details-sidebar">
      {picture && <ImageSetBackground className="event-details-picture" src={src} srcSet={srcSet} />}
      <h2 dir="auto">{card.title}</h2>
      {details?.headline && <p className="event-details-headline">{details.headline}</p>}
      {details && <EventDetailsList event={details} />}
      {isLegacy && details?.link && <SmartLink to={details.link}>{details.link}</SmartLink>}
      {isLegacy && details?.location?.formatted_address && <p>{details.location.formatted_address} • In Person</p>}
      <AddToCalendarButton id={card._id} event={{ ...details, title: card.title, description: card.description }} />
      {text && (
        <section>
          <h3>{t('common:imports.qvWeb.ui.components.events.event_description', 'Event Description')}</h3>
          {/* biome-ignore lint/security/noDangerouslySetInnerHtml: sanitized */}
          <div className="event-text" dir="auto" dangerouslySetInnerHTML={{ __html: sanitizeHtml(keepAddresses(text)) }} />
        </section>
      )}
      {!getRsvpLink(card) && <Attendees card={card} />}
    </div>
  )
}

function Attendees({ card }: { card: ContentCard }) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.card.postingCard' })
  const { currentUser } = useCurrentUser()
  const { closeDrawer } = useDrawer()
  const list = usePagedList({ query: GetEventAttendance, variables: { cardUrl: card._id }, getPage: (data) => data.getEventAttendance })
  const others = list.items?.filter(({ user }) => user && user._id !== currentUser?._id)
  if (others?.length === 0 && !list.hasMore) return null

  const attendingLabel = t('is_attending', 'Is Attending')
  const interestedLabel = t('maybe_attending', 'Maybe Attending')
  const labels: Partial<Record<EventRSVP, string>> = {
    [EventRSVP.Going]: attendingLabel,
    [EventRSVP.YesAttending]: attendingLabel,
    [EventRSVP.Interested]: interestedLabel,
    [EventRSVP.MaybeAttending]: interestedLabel,
  }
  return (
    <section>
      <h3>{t('rsvp_list', 'Who is coming')}</h3>
      <PagedList list={{ ...list, items: others }}>
        {(attendees) =>
          attendees.map(({ user, status }) => (
            <Row
              key={user?._id}
              className="event-answer"
              avatar={{ name: user?.profile?.full_name, picture: user?.profile?.picture }}
              end={(status && labels[status]) || t('not_attending', 'Not Attending')}
            >
              <RowLink to={`/u/${user?._id}`} onClick={closeDrawer}>
                {user?.profile?.full_name}
              </RowLink>
            </Row>
          ))
        }
      </PagedList>
    </section>
  )
}
