import type { ReactNode } from 'react'
import { useTranslation } from 'react-i18next'
import { CalendarIcon, ClockIcon } from '../../dsc/icons'
import type { CalendarEvent } from './calendarEntry'
import './EventDetailsList.css'
import { EventLocations } from './EventLocationDisplay'
import { formatEventDateRange, formatEventDateTimeLabel, formatEventHours } from './eventDates'

interface EventDetailsListProps {
  event: CalendarEvent
  /** Overrides the date. Empty where the date is already shown above. */
  day?: string
  children?: ReactNode
}

/** Date, time and location of an event, each with an icon. */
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
      <EventLocations source={event.eventLocationSettings} />
      {children}
    </div>
  )
}
