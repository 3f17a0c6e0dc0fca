import { logger } from 'qv-core/services/logger'
import { type ComponentType, useEffect, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { LoadingIndicator } from '../feedback/LoadingIndicator'
import { isPhoneLayout } from '../style/layout'
import './DateRangeField.css'
import type { DateRangeCalendarProps } from './DateRangeCalendar'
import { type DayRange, withStartDay } from './dayRange'
import { TextField } from './TextField'

const log = logger('DateRangeField')

/** Without a latest day, Chrome lets years have six digits: "20270315" would be the year 202703, where people write the year first. */
const LATEST_DAY = '9999-12-31'

export interface DateRangeFieldProps {
  value: DayRange
  onChange(range: DayRange): void
  /** The earliest and latest day that can be selected. */
  min?: string
  max?: string
  disabled?: boolean
}

/** A range of days, typed or selected in a calendar. Phones use their own calendar. */
export function DateRangeField({ value, onChange, min, max = LATEST_DAY, disabled }: DateRangeFieldProps) {
  const { t } = useTranslation()
  const [hasCalendar] = useState(() => !isPhoneLayout())
  const { startDay, endDay } = value
  return (
    <div className="date-range-field">
      <TextField
        type="date"
        label={t('common:imports.qvWeb.ui.dsc.input.DateRangeField.first', 'First day')}
        value={startDay}
        {...{ min, max, disabled }}
        onChange={(day) => onChange(withStartDay(value, day))}
      />
      <TextField
        type="date"
        label={t('common:imports.qvWeb.ui.dsc.input.DateRangeField.last', 'Last day')}
        value={endDay}
        {...{ min: startDay || min, max, disabled }}
        error={endDay !== '' && endDay < startDay}
        onChange={(day) => onChange({ startDay, endDay: day })}
      />
      {hasCalendar && !disabled && <Calendar {...{ value, onChange, min, max }} />}
    </div>
  )
}

/** The calendar's code is loaded on first use. If that fails, the fields work without it. */
function Calendar(props: DateRangeCalendarProps) {
  const [Loaded, setLoaded] = useState<ComponentType<DateRangeCalendarProps>>()
  const [isMissing, setIsMissing] = useState(false)
  useEffect(() => {
    import('./DateRangeCalendar').then(
      ({ DateRangeCalendar }) => setLoaded(() => DateRangeCalendar),
      (error) => {
        log.warn(error)
        setIsMissing(true)
      },
    )
  }, [])
  return isMissing ? null : (
    <div className="date-range-calendar">{Loaded ? <Loaded {...props} /> : <LoadingIndicator shape="rows" count={4} />}</div>
  )
}
