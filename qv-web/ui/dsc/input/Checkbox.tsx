import { CheckmarkIcon } from '../icons'
import './Checkbox.css'
import type { SwitchProps } from './Toggle'

export function Checkbox({ className = '', value = false, onChange, ...props }: SwitchProps) {
  return (
    <button
      {...props}
      type="button"
      role="checkbox"
      aria-checked={value}
      className={`dsc-forms-customInputs-checkbox ${className}`}
      onClick={() => onChange(!value)}
    >
      <CheckmarkIcon />
    </button>
  )
}
