import type { ReactNode } from 'react'
import { useTranslation } from 'react-i18next'
import { ChevronDownIcon } from '../../../dsc/icons'
import { DateRangeField } from '../../../dsc/input/DateRangeField'
import '../../../dsc/select/SelectButton.css'
import { useModal } from '../../../dsc/overlay/useModal'
import { getTimeZoneOption } from '../timeZones'
import type { TimeDraft } from './eventDraft'
import { TimeFields } from './TimeFields'
import { TimeZonePicker } from './TimeZonePicker'

interface EventDateTimeSectionProps {
  state: TimeDraft
  onChange(time: TimeDraft): void
  zone: string
  changeZone(zone: string): void
  children: ReactNode
}

/** The date and time of an event, in its own time zone. */
export function EventDateTimeSection({ state, onChange, zone, changeZone, children }: EventDateTimeSectionProps) {
  const { t } = useTranslation()
  const { newModal } = useModal()
  const title = t('common:time_zone', 'Time Zone')
  return (
    <>
      <h3>{t('common:date_&_time', 'Date & Time')}</h3>
      <p className="event-form-note">{children}</p>
      <TimeFields state={state} onChange={onChange}>
        <DateRangeField value={state.days} onChange={(days) => onChange({ ...state, days })} />
      </TimeFields>
      <div>
        <p className="field-label">{title}</p>
        <button
          type="button"
          className="main-button select-button"
          aria-label={`${title}: ${getTimeZoneOption(zone).label}`}
          onClick={() => newModal(<TimeZonePicker onSelect={changeZone} />)}
        >
          <span>{getTimeZoneOption(zone).label}</span>
          <ChevronDownIcon className="caret" />
        </button>
      </div>
    </>
  )
}
