import { formatDate } from 'qv-core/utilities/formatDate'
import { useState } from 'react'
import { type CustomComponents, DayPicker } from 'react-day-picker'
import { useTranslation } from 'react-i18next'
import { ChevronLeftIcon, ChevronRightIcon } from '../icons'
import './DateRangeCalendar.css'
import { type DayRange, withPickedDay } from './dayRange'

export interface DateRangeCalendarProps {
  value: DayRange
  onChange(range: DayRange): void
  min?: string
  max?: string
}

/** The calendar knows days as the reader's midnights. A year that is being typed is none yet. */
const toDate = (day: string | undefined) => (day && day >= '1900' ? new Date(`${day}T00:00`) : undefined)
const toDay = (date: Date) => formatDate(date, 'YYYY-MM-DD')

/** Where the reader's week begins, as far as the browser knows. */
function getFirstWeekday() {
  const locale = new Intl.Locale(Intl.DateTimeFormat().resolvedOptions().locale) as Intl.Locale & { getWeekInfo?(): { firstDay: number } }
  return ((locale.getWeekInfo?.().firstDay ?? 7) % 7) as 0 | 1 | 2 | 3 | 4 | 5 | 6
}

const CLASSES = {
  root: 'calendar',
  month: 'calendar-month',
  month_caption: 'calendar-title',
  button_previous: 'calendar-move',
  button_next: 'calendar-move',
  month_grid: 'calendar-days',
  today: 'calendar-today',
  outside: 'calendar-outside',
  selected: 'calendar-chosen',
  range_start: 'calendar-first',
  range_end: 'calendar-last',
}

const COMPONENTS: Partial<CustomComponents> = {
  Chevron: ({ orientation }) => (orientation === 'left' ? <ChevronLeftIcon /> : <ChevronRightIcon />),
}

/** One month, with the days from the first to the last. */
export function DateRangeCalendar({ value, onChange, min, max }: DateRangeCalendarProps) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.dsc.input.DateRangeField' })
  const { startDay, endDay } = value
  const [begun, setBegun] = useState<string>()
  const [month, setMonth] = useState(toDate(startDay || min) ?? new Date())
  // What is typed beside it is shown.
  const [shown, setShown] = useState(startDay)
  if (shown !== startDay) {
    setShown(startDay)
    setMonth(toDate(startDay) ?? month)
  }

  function pick(date: Date) {
    const day = toDay(date)
    // What was typed since then begins anew.
    const first = startDay === begun && endDay === begun ? begun : undefined
    onChange(withPickedDay(first, day))
    setBegun(first ? undefined : day)
  }
  const [from, to, first, last] = [startDay, endDay, min, max].map(toDate)
  const long = (date: Date) => formatDate(date, 'dddd, MMMM D, YYYY')
  return (
    <>
      <DayPicker
        mode="range"
        navLayout="around"
        showOutsideDays
        fixedWeeks
        weekStartsOn={getFirstWeekday()}
        classNames={CLASSES}
        components={COMPONENTS}
        labels={{
          labelDayButton: (date, { range_start, range_end, selected }) =>
            [
              long(date),
              range_start && t('beginning', 'beginning'),
              range_end && t('end', 'end'),
              selected && !range_start && !range_end && t('selected', 'selected'),
            ]
              .filter(Boolean)
              .join(', '),
        }}
        month={month}
        onMonthChange={setMonth}
        startMonth={first}
        endMonth={last}
        disabled={[...(first ? [{ before: first }] : []), ...(last ? [{ after: last }] : [])]}
        selected={from && { from, to: to && to >= from ? to : from }}
        onSelect={(_range, date) => pick(date)}
      />
      <p role="status" className="out-of-sight">
        {from && to && `${long(from)}${startDay === endDay ? '' : ` – ${long(to)}`}`}
      </p>
    </>
  )
}
