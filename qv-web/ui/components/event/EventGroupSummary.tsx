import { ViewPermission } from 'qv-core/graphql/generated/schemaTypes'
import type { GroupEventFragment, GroupSalesFragment } from 'qv-core/graphql/user/generated/fragments'
import { useTranslation } from 'react-i18next'
import { Link } from 'react-router'
import { GlobeIcon, LockIcon } from '../../dsc/icons'
import { getBackgroundImageSet } from '../../dsc/image/backgroundImageSet'
import { getDefaultCoverImage } from '../../dsc/image/defaultImages'
import { ImageSetBackgroundLink } from '../../dsc/image/ImageSetBackground'
import { useModal } from '../../dsc/overlay/useModal'
import { CardTitle } from '../card/CardTitle'
import { describeLevel, isEventGroup } from '../group/group'
import { useGroupText } from '../group/groupText'
import { GroupMembers } from '../group/screens'
import { DisplayCalendarWidget } from './DisplayCalendarWidget'
import { EventLocations } from './EventLocationDisplay'
import './EventGroupSummary.css'
import { formatEventDateTimeLabel } from './eventDates'
import { sellsTicketsTo } from './sellsTickets'
import { getTicketPriceRange } from './ticketPrices'

/** The result of creating an event doesn't include its sales fields. */
export type EventGroup = GroupEventFragment & Partial<GroupSalesFragment>

interface EventGroupProps {
  group: EventGroup
}

/** An event group's picture with its dates. */
export function EventImageWithMetadata({ group }: EventGroupProps) {
  const { _id, profile, eventOverviewDetails, timeAndPlaceSettings } = group
  const [src, srcSet] = getBackgroundImageSet(profile?.picture || getDefaultCoverImage(profile?.full_name), 600)
  return (
    <ImageSetBackgroundLink
      className="event-group-picture"
      to={`/g/${_id}`}
      aria-label={profile?.full_name ?? ''}
      src={src}
      srcSet={srcSet}
    >
      <DisplayCalendarWidget dates={eventOverviewDetails?.dates} date={timeAndPlaceSettings?.[0]?.date} />
    </ImageSetBackgroundLink>
  )
}

export function EventGroupCardInfo({ group }: EventGroupProps) {
  const text = useGroupText(group)
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.events.eventGroupCardInfo' })
  const [member, members] = isEventGroup(group)
    ? [t('attendee', 'Attendee'), t('attendees', 'Attendees')]
    : [text('member', 'Member'), text('members', 'Members')]
  const { _id, profile, settings, eventOverviewDetails, totalMembers } = group
  const { newModal } = useModal()
  const prices = sellsTicketsTo(group) && getTicketPriceRange(group.products)
  return (
    <div className="event-group-info">
      <EventPrivacyBubble eventPrivacy={settings?.protectionLevel} noun={isEventGroup(group) ? 'Event' : 'Group'} />
      <p className="event-group-date">{formatEventDateTimeLabel(eventOverviewDetails)}</p>
      <CardTitle>
        <Link to={`/g/${_id}`}>{profile?.full_name}</Link>
      </CardTitle>
      <EventLocations source={eventOverviewDetails?.eventLocationSettings} />
      <p className="event-group-counts">
        {prices}
        {prices && totalMembers ? ' • ' : ''}
        {Boolean(totalMembers) && (
          <button type="button" onClick={() => newModal(<GroupMembers group={group} />)}>
            {totalMembers} {totalMembers === 1 ? member : members}
          </button>
        )}
      </p>
    </div>
  )
}

interface EventPrivacyBubbleProps {
  eventPrivacy: ViewPermission | null | undefined
  noun?: 'Event' | 'Group'
}

/** "Private Event", with an icon. */
export function EventPrivacyBubble({ eventPrivacy, noun = 'Event' }: EventPrivacyBubbleProps) {
  if (!eventPrivacy || eventPrivacy === ViewPermission.Unset) return null
  const Icon = eventPrivacy === ViewPermission.Public ? GlobeIcon : LockIcon
  return (
    <span className={`event-privacy-bubble ${eventPrivacy}`}>
      <Icon size={14} />
      {describeLevel({ settings: { protectionLevel: eventPrivacy } }, noun)}
    </span>
  )
}
