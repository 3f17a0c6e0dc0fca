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

/** Midnight in the user's time zone. Years such as 202 and 20270 are ignored, because the user is still typing them. */
const toDate = (day = '') => (/^(19|[2-9]\d)\d\d-/.test(day) ? new Date(`${day}T00:00`) : undefined)
const toDay = (date: Date) => formatDate(date, 'YYYY-MM-DD')

/** The first day of the user's week, if the browser knows it. */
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
  PreviousMonthButton: (props) => <button {...props} data-repeatable />,
  NextMonthButton: (props) => <button {...props} data-repeatable />,
  Chevron: ({ orientation }) => (orientation === 'left' ? <ChevronLeftIcon /> : <ChevronRightIcon />),
}

/** A calendar month in which the user selects a range of days. */
export function DateRangeCalendar({ value, onChange, min, max }: DateRangeCalendarProps) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.dsc.input.DateRangeField' })
  const { startDay, endDay } = value
  const [pickedFirst, setPickedFirst] = useState<string>()
  const [month, setMonth] = useState(toDate(startDay || min) ?? new Date())
  // Follow dates that are typed in the fields beside the calendar.
  const [previousStartDay, setPreviousStartDay] = useState(startDay)
  if (previousStartDay !== startDay) {
    setPreviousStartDay(startDay)
    setMonth(toDate(startDay) ?? month)
  }

  function pick(date: Date) {
    const day = toDay(date)
    // If the range was changed in the fields meanwhile, start a new one.
    const first = startDay === pickedFirst && endDay === pickedFirst ? pickedFirst : undefined
    onChange(withPickedDay(first, day))
    setPickedFirst(first ? undefined : day)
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
