import type { ReactNode } from 'react'
import './MultiSelectButtons.css'

interface MultiSelectButtonsProps<Value> {
  value: Value[]
  onChange(value: Value[]): void
  /** `label` is the accessible name of an option that is displayed as a picture. */
  values: { data: Value; display: ReactNode; label?: string }[]
  className?: string
  title?: string
}

export function MultiSelectButtons<Value>({ value, onChange, values, className = '', title }: MultiSelectButtonsProps<Value>) {
  const toggle = (data: Value) => onChange(value.includes(data) ? value.filter((chosen) => chosen !== data) : [...value, data])
  return (
    <section className={`multi-select-buttons ${className}`}>
      {title && <header className="field-label">{title}</header>}
      {values.map(({ data, display, label }, index) => (
        <button
          key={index}
          type="button"
          aria-label={label}
          aria-pressed={value.includes(data)}
          className={value.includes(data) ? 'selected' : undefined}
          onClick={() => toggle(data)}
        >
          {display}
        </button>
      ))}
    </section>
  )
}
