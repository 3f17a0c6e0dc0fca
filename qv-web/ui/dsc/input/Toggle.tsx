import './Toggle.css'

export interface SwitchProps {
  id?: string
  className?: string
  value?: boolean
  onChange(value: boolean): void
  disabled?: boolean
  'aria-label'?: string
  'aria-labelledby'?: string
  'aria-invalid'?: boolean
}

export function Toggle({ className = '', value = false, onChange, ...props }: SwitchProps) {
  return (
    <button
      {...props}
      type="button"
      role="switch"
      aria-checked={value}
      className={`dsc-forms-customInputs-toggle ${className}`}
      onClick={() => onChange(!value)}
    >
      <span role="presentation" />
    </button>
  )
}
