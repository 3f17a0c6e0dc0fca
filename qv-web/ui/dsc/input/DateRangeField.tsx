import { useTranslation } from 'react-i18next'
import './DateRangeField.css'
import { TextField } from './TextField'

/** The first and the last day as "2026-05-31"; empty while they are open. */
export interface DayRange {
  startDay: string
  endDay: string
}

/** What takes one day stays one day. A year that is still being typed must not move the other end. */
export const withStartDay = ({ startDay, endDay }: DayRange, day: string): DayRange => ({
  startDay: day,
  endDay: !endDay || endDay === startDay ? day : endDay,
})

interface DateRangeFieldProps {
  value: DayRange
  onChange(range: DayRange): void
  /** The earliest and the latest day that can be chosen. */
  min?: string
  max?: string
  disabled?: boolean
}

/** From one day to another, with the platform's own calendar. */
export function DateRangeField({ value, onChange, min, max, disabled }: DateRangeFieldProps) {
  const { t } = useTranslation()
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
    </div>
  )
}
