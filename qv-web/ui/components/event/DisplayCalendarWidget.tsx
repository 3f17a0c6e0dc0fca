import './DisplayCalendarWidget.css'
import { getEventDateBadge } from './eventDates'
import type { DateRange } from './eventTypes'

interface DisplayCalendarWidgetProps {
  dates?: DateRange[] | null
  /** The single date of a legacy event. */
  date?: string | null
}

/** The dates of an event, drawn as a calendar page. */
export function DisplayCalendarWidget({ dates, date }: DisplayCalendarWidgetProps) {
  const shown = dates?.length ? dates : date ? [{ startDate: date, endDate: date }] : []
  const { topDateDisplay, bottomDateDisplay, isMultipleDates } = getEventDateBadge({ dates: shown })
  if (!topDateDisplay) return null
  const wide = isMultipleDates ? 'wide' : ''
  return (
    <div className={`display-calendar-widget-container ${wide}`}>
      <div className={`mini-calendar-top ${wide}`}>{topDateDisplay}</div>
      <div className={`mini-calendar-bottom ${wide}`}>{bottomDateDisplay}</div>
    </div>
  )
}
