import type { ReactNode } from 'react'
import { useTranslation } from 'react-i18next'
import { CalendarIcon, ClockIcon } from '../../dsc/icons'
import type { CalendarEvent } from './calendarEntry'
import './EventDetailsList.css'
import { EventPlaces } from './EventPlaceDisplay'
import { formatEventDateRange, formatEventDateTimeLabel, formatEventHours } from './eventDates'

interface EventDetailsListProps {
  event: CalendarEvent
  /** Another text for the day; none where it stands already above. */
  day?: string
  /** What else there is to know. */
  children?: ReactNode
}

/** When and where, each with its sign. */
export function EventDetailsList({
  event,
  day = formatEventDateTimeLabel(event) ?? formatEventDateRange({ startDate: event.date, endDate: event.date }),
  children,
}: EventDetailsListProps) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.card.mediaCard.bodyItems.eventItem' })
  const time = event.allDay ? t('allDay', 'All Day') : formatEventHours(event)
  return (
    <div className="event-details-list">
      {day && (
        <div className="event-icon date">
          <CalendarIcon size={18} />
          {day}
        </div>
      )}
      {time && (
        <div className="event-icon times">
          <ClockIcon size={18} />
          {time}
        </div>
      )}
      <EventPlaces source={event.eventLocationSettings} />
      {children}
    </div>
  )
}
