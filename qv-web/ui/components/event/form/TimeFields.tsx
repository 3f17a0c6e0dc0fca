import { formatDate } from 'qv-core/utilities/formatDate'
import { type ReactNode, useRef } from 'react'
import { useTranslation } from 'react-i18next'
import { TextField } from '../../../dsc/input/TextField'
import { Toggle } from '../../../dsc/input/Toggle'
import { changeStart, isTimeReady, type TimeDraft, toEventTime } from './eventDraft'

interface TimeFieldsProps {
  state: TimeDraft
  onChange(time: TimeDraft): void
  /** The date fields. */
  children: ReactNode
}

/** Dates, hours, and which of the hours are shown to others. */
export function TimeFields({ state, onChange, children }: TimeFieldsProps) {
  const { t } = useTranslation()
  // The field is empty while the user retypes the time. The duration still depends on the last complete start.
  const lastStart = useRef('')
  function change(name: 'startClock' | 'endClock', clock: string) {
    lastStart.current = state.startClock || lastStart.current
    onChange(name === 'startClock' ? changeStart({ ...state, startClock: lastStart.current }, clock) : { ...state, endClock: clock })
  }
  // An end before the start is on the next day.
  const end = isTimeReady(state) ? toEventTime({ ...state, furtherDates: [] }, 'UTC').endTime : state.days.endDay
  const clocks = [
    { name: 'startClock', day: state.days.startDay, label: t('common:imports.qvWeb.ui.components.content.event.start_time', 'Start time') },
    { name: 'endClock', day: end, label: t('common:imports.qvWeb.ui.components.content.event.end_time', 'End time') },
  ] as const
  const switches = [
    { name: 'displayStartTime', label: t('common:display_start_time', 'Display Start Time') },
    { name: 'displayEndTime', label: t('common:display_end_time', 'Display End Time') },
  ] as const
  return (
    <>
      {children}
      <div className="event-form-pair">
        {clocks.map(({ name, day, label }) => (
          <TextField
            key={name}
            type="time"
            label={label}
            hint={formatDate(day, 'MMMM D, YYYY', 'UTC')}
            value={state[name]}
            onChange={(clock) => change(name, clock)}
          />
        ))}
      </div>
      {switches.map(({ name, label }) => (
        <label key={name} className="event-form-switch">
          {label}
          <Toggle aria-label={label} value={state[name]} onChange={(isShown) => onChange({ ...state, [name]: isShown })} />
        </label>
      ))}
    </>
  )
}
