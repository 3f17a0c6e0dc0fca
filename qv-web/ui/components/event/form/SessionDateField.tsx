import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { Button } from '../../../dsc/button/Button'
import { CalendarIcon } from '../../../dsc/icons'
import { DateRangeField, type DateRangeFieldProps } from '../../../dsc/input/DateRangeField'
import '../../../dsc/overlay/ConfirmationDialog.css'
import { CENTERED } from '../../../dsc/overlay/modalTypes'
import { useModal } from '../../../dsc/overlay/useModal'
import '../../../dsc/select/SelectButton.css'
import { isPhoneLayout } from '../../../dsc/style/layout'
import { formatEventDateRange } from '../eventDates'

/** The days of a session. On larger screens the date picker opens in a dialog. */
export function SessionDateField(props: DateRangeFieldProps) {
  const { t } = useTranslation()
  const { newModal } = useModal(CENTERED)
  if (isPhoneLayout()) return <DateRangeField {...props} />
  const { startDay, endDay } = props.value
  const days = startDay && endDay && formatEventDateRange({ startDate: startDay, endDate: endDay })
  return (
    <button
      type="button"
      className="select-button"
      aria-label={days ? `${t('common:date', 'Date')}: ${days}` : undefined}
      onClick={() => newModal(<SessionDatePopup {...props} />, { hideButton: true, className: 'confirmation-modal' })}
    >
      <span>{days || t('common:date_required', 'Date *')}</span>
      <CalendarIcon />
    </button>
  )
}

function SessionDatePopup({ value, onChange, ...limits }: DateRangeFieldProps) {
  const { t } = useTranslation()
  const { closeModal } = useModal()
  const [days, setDays] = useState(value)
  function save() {
    onChange(days)
    closeModal()
  }
  return (
    <div data-kept className="confirmation">
      <h2>{t('common:select_date', 'Select Date')}</h2>
      <DateRangeField {...limits} value={days} onChange={setDays} />
      <div className="confirmation-buttons">
        <Button variant="secondary" onClick={closeModal}>
          {t('common:cancel', 'Cancel')}
        </Button>
        <Button onClick={save}>{t('common:save', 'Save')}</Button>
      </div>
    </div>
  )
}
