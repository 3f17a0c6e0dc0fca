import type { ReactNode } from 'react'
import { useTranslation } from 'react-i18next'
import { CalendarIcon, ClockIcon } from '../../dsc/icons'
import type { CalendarEvent } from './calendarEntry'
import './EventDetailsList.css'
import { EventPlaces } from './EventPlaceDisplay'
import { formatEventDateTimeLabel, formatEventHours } from './eventDates'

interface EventDetailsListProps {
  event: CalendarEvent
  /** Stands already above. */
  hidesDay?: boolean
  /** What else there is to know. */
  children?: ReactNode
}

/** When and where, each with its sign. */
export function EventDetailsList({ event, hidesDay, children }: EventDetailsListProps) {
  const { dates, date, eventLocationSettings } = event
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.card.mediaCard.bodyItems.eventItem' })
  const days = dates?.length ? dates : date ? [{ startDate: date, endDate: date }] : []
  const day = formatEventDateTimeLabel({ ...event, dates: days })
  const time = event.allDay ? t('allDay', 'All Day') : formatEventHours(event)
  return (
    <div className="event-details-list">
      {day && !hidesDay && (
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
      <EventPlaces source={eventLocationSettings} />
      {children}
    </div>
  )
}
