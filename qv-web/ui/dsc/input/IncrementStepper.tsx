import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { MinusIcon, PlusIcon } from '../icons'
import './Field.css'
import './IncrementStepper.css'

interface IncrementStepperProps {
  id?: string
  className?: string
  /** False if the field is empty. */
  value?: number | false
  onChange(value: number | false): void
  disabled?: boolean
  min?: number
  max?: number
  step?: number
  placeholder?: string
  uncontrolled?: boolean
}

export function IncrementStepper(props: IncrementStepperProps) {
  const { id, className = '', value = false, onChange, disabled = false } = props
  const { min = -Infinity, max = Infinity, step = 1, placeholder = '...', uncontrolled = false } = props
  const { t } = useTranslation()
  const [ownValue, setOwnValue] = useState(value)
  const shown = uncontrolled ? ownValue : value

  function change(newValue: number | false) {
    const next = newValue === false ? false : Math.min(max, Math.max(min, newValue))
    if (uncontrolled) setOwnValue(next)
    onChange(next)
  }

  return (
    <section className={`dsc-forms-customInputs-incrementStepper ${className}`}>
      <input
        id={id}
        type="number"
        className="text-field"
        value={shown === false ? '' : shown}
        onChange={({ target }) => change(target.value === '' ? false : Number(target.value))}
        {...{ min, max, step, placeholder, disabled }}
      />
      <button
        type="button"
        data-repeatable
        className="minus-button"
        aria-label={t('common:imports.qvWeb.ui.dsc.input.IncrementStepper.less', 'Less')}
        disabled={disabled}
        onClick={() => change((shown || 0) - step)}
      >
        <MinusIcon />
      </button>
      <button
        type="button"
        data-repeatable
        className="plus-button"
        aria-label={t('common:imports.qvWeb.ui.dsc.input.IncrementStepper.more', 'More')}
        disabled={disabled}
        onClick={() => change((shown || 0) + step)}
      >
        <PlusIcon />
      </button>
    </section>
  )
}
