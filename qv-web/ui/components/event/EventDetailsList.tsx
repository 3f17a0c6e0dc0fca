import type { ReactNode } from 'react'
import { CalendarIcon, ClockIcon } from '../../dsc/icons'
import type { CalendarEvent } from './calendarEntry'
import './EventDetailsList.css'
import { EventPlaces } from './EventPlaceDisplay'
import { formatEventDateRange, formatEventHours } from './eventDates'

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
  const [range] = dates?.length ? dates : date ? [{ startDate: date, endDate: date }] : []
  const time = formatEventHours(event)
  return (
    <div className="event-details-list">
      {range && !hidesDay && (
        <div className="event-icon date">
          <CalendarIcon size={18} />
          {formatEventDateRange(range)}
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
