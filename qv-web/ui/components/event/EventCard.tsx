import type { EventPageFragment } from 'qv-core/graphql/card/generated/queries'
import { useTranslation } from 'react-i18next'
import { Link } from 'react-router'
import '../card/bodies/CoverCard.css'
import { BookmarkIndicator } from '../card/BookmarkIndicator'
import { ContentCardView } from '../card/ContentCardView'
import { ErrorBoundary } from '../generic/ErrorBoundary'
import '../card/ReferenceHeader.css'
import { EventActionButtons } from './EventActionButtons'
import { EventCardActions } from './EventCardActions'
import { EventGroupCardInfo, EventImageWithMetadata } from './EventGroupSummary'

export type ListedEvent = NonNullable<EventPageFragment['results']>[number]
export type ListedEventGroup = Extract<ListedEvent, { __typename: 'Group' }>

interface EventCardProps<Event = ListedEvent> {
  event: Event
  showBookmark?: boolean
  /** Shows the event's actions below the card. */
  showActions?: boolean
}

/** An event in a list: either a single card (event listing) or an event group. */
export function EventCard({ event, showBookmark = true, showActions = false }: EventCardProps) {
  if (event.__typename === 'Group') return <EventGroupCard {...{ event, showBookmark, showActions }} />
  const { library_settings, vote_settings } = event.reference?.chapterSource ?? {}
  return (
    <ContentCardView
      card={event}
      showBookmark={showBookmark}
      showReferenceHeader
      hideTopRightDropdown
      chapterSettings={library_settings}
      voteSettings={vote_settings}
      customFooter={showActions && <EventCardActions event={event} />}
    />
  )
}

function EventGroupCard({ event: group, showBookmark, showActions }: EventCardProps<ListedEventGroup>) {
  const { t } = useTranslation()
  const { parentGroup } = group
  return (
    <div className="content-card-wrapper">
      <article className="content-card-container">
        <ErrorBoundary isEmbedded>
          {showBookmark && <BookmarkIndicator isBookmarked={group.isBookmarked} />}
          {parentGroup && (
            <nav className="reference-header" aria-label={t('common:card_place', 'Where this was posted')}>
              <Link to={`/g/${parentGroup._id}`}>{parentGroup.profile?.full_name}</Link>
            </nav>
          )}
          <EventImageWithMetadata group={group} />
          <div className="cover-card-text">
            <EventGroupCardInfo group={group} />
            <EventActionButtons group={group} />
          </div>
          {showActions && <EventCardActions event={group} />}
        </ErrorBoundary>
      </article>
    </div>
  )
}
