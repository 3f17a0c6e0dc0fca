import { ViewPermission } from 'qv-core/graphql/generated/schemaTypes'
import { useTranslation } from 'react-i18next'
import { Link } from 'react-router'
import { PeopleIcon, TicketIcon } from '../../../dsc/icons'
import { Avatar } from '../../../dsc/image/Avatar'
import { CENTERED } from '../../../dsc/overlay/modalTypes'
import { useModal } from '../../../dsc/overlay/useModal'
import { useGroupText } from '../../group/groupText'
import { GroupMembers } from '../../group/screens'
import { useDrawer } from '../../sidebar/useDrawer'
import { AddToCalendarButton } from '../AddToCalendarButton'
import { EventDetailsList } from '../EventDetailsList'
import type { EventGroup } from '../EventGroupSummary'
import { getTicketPriceRange } from '../ticketPrices'
import { type BlockProps, EventBlock } from './EventBlock'

/** The host, description, date, location and attendees of an event. */
export default function EventDetailsCard({ groupId }: BlockProps) {
  return (
    <EventBlock groupId={groupId} title="Event Details" editTitle="Edit Event" step="overview">
      {(group, details) => (
        <>
          <EventHostProfile group={group} />
          <p className="event-text">{details.description}</p>
          <EventDetailsList event={details}>
            <EventAttendees group={group} />
            {group.doesSellMembership && (
              <div className="event-icon ticket">
                <TicketIcon size={18} />
                {getTicketPriceRange(group.products)}
              </div>
            )}
          </EventDetailsList>
          <div className="event-block-actions">
            <AddToCalendarButton id={group._id} event={{ ...details, title: details.title || group.profile?.full_name }} />
          </div>
        </>
      )}
    </EventBlock>
  )
}

const KINDS: Partial<Record<ViewPermission, string>> = {
  [ViewPermission.Public]: 'Public Event',
  [ViewPermission.Private]: 'Private Event',
}

/** The viewport width, in px, from which a sidebar is beside the page instead of over it. */
const SIDEBAR_MIN_WIDTH = 1400

/** The group that hosts the event. */
function EventHostProfile({ group: { parentGroup, settings } }: { group: EventGroup }) {
  const { closeDrawer } = useDrawer()
  if (!parentGroup?.profile) return null
  const { full_name, picture } = parentGroup.profile
  return (
    <Link to={`/g/${parentGroup._id}`} className="event-host" onClick={() => window.innerWidth < SIDEBAR_MIN_WIDTH && closeDrawer()}>
      <Avatar name={full_name} picture={picture} size={36} isPerson={false} />
      <span>
        {KINDS[settings?.protectionLevel ?? ViewPermission.Unset] ?? 'Event'} by <b>{full_name}</b>
      </span>
    </Link>
  )
}

function EventAttendees({ group }: { group: EventGroup }) {
  const { t } = useTranslation()
  const text = useGroupText(group)
  const { newModal } = useModal()
  return (
    <div className="event-icon attendees">
      <PeopleIcon size={18} />
      <span>
        {group.totalMembers ?? 0}{' '}
        {group.totalMembers === 1 ? text('member', ['Member', 'Attendee']) : text('members', ['Members', 'Attendees'])}
        {' • '}
        <button type="button" onClick={() => newModal(<GroupMembers group={group} />, undefined, CENTERED)}>
          {t('common:imports.qvWeb.ui.components.events.view_list', 'View List')}
        </button>
      </span>
    </div>
  )
}
