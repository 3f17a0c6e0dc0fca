import { useTranslation } from 'react-i18next'
import { DateRangeField } from '../../../dsc/input/DateRangeField'
import { TextField } from '../../../dsc/input/TextField'
import { Toggle } from '../../../dsc/input/Toggle'
import type { TimeDraft } from './eventDraft'

interface TimeFieldsProps {
  state: TimeDraft
  onChange(time: TimeDraft): void
  /** The days between which it has to lie. */
  min?: string
  max?: string
}

/** The days, the hours, and which of them people see. */
export function TimeFields({ state, onChange, min, max }: TimeFieldsProps) {
  const { t } = useTranslation()
  const clocks = [
    { name: 'startClock', label: t('common:imports.qvWeb.ui.components.content.event.start_time', 'Start time') },
    { name: 'endClock', label: t('common:imports.qvWeb.ui.components.content.event.end_time', 'End time') },
  ] as const
  const switches = [
    { name: 'displayStartTime', label: t('common:display_start_time', 'Display Start Time') },
    { name: 'displayEndTime', label: t('common:display_end_time', 'Display End Time') },
  ] as const
  return (
    <>
      <DateRangeField value={state.days} onChange={(days) => onChange({ ...state, days })} min={min} max={max} />
      <div className="event-form-pair">
        {clocks.map(({ name, label }) => (
          <TextField key={name} type="time" label={label} value={state[name]} onChange={(clock) => onChange({ ...state, [name]: clock })} />
        ))}
      </div>
      {switches.map(({ name, label }) => (
        <div key={name} className="event-form-switch">
          {label}
          <Toggle aria-label={label} value={state[name]} onChange={(isShown) => onChange({ ...state, [name]: isShown })} />
        </div>
      ))}
    </>
  )
}
