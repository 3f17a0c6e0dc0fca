import { formatDate } from 'qv-core/utilities/formatDate'
import { compact } from 'qv-core/utilities/objects'
import { formatEventTimeRange } from './eventDates'
import type { EventTime } from './eventTypes'

interface Session extends EventTime {
  title?: string | null
}

/** "Boats for everybody • Mar 1st, 2024 at 5:00 PM EST". */
export function formatSessionLine({ title, ...session }: Session): string {
  const day = formatDate(session.dates?.[0]?.startDate, 'MMM Do, YYYY', 'UTC')
  const time = session.startTime && formatEventTimeRange({ ...session, endTime: session.startTime })
  return compact([title, compact([day, time]).join(' at ')]).join(' • ')
}

const byTime = (one: string | null | undefined, other: string | null | undefined) => Date.parse(one ?? '') - Date.parse(other ?? '') || 0

/** Groups sessions by day and sorts them by time. Sessions without a date are left out. */
export function groupSessionsByDay<Listed extends Session>(sessions: readonly Listed[]): { day: string; sessions: Listed[] }[] {
  const dayOf = ({ dates }: Listed) => dates?.[0]?.startDate?.slice(0, 10) ?? ''
  const days = compact([...new Set(sessions.map(dayOf))]).toSorted()
  return days.map((day) => ({
    day,
    sessions: sessions.filter((session) => dayOf(session) === day).toSorted((one, other) => byTime(one.startTime, other.startTime)),
  }))
}
