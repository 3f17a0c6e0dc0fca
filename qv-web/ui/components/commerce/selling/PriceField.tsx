import { formatDollars } from 'qv-core/rules/money'
import { useState } from 'react'
import { EntryField } from './EntryField'

interface PriceFieldProps {
  label: string
  placeholder?: string
  /** In cents. */
  value?: number | null
  onChange(cents: number): void
  error?: string
  hint?: string
}

const toCents = (text: string) => Math.round(Number(text) * 100)

/** The user types dollars, while the value is in cents. */
export function PriceField({ label, placeholder = '00.00', value, onChange, error, hint }: PriceFieldProps) {
  const [typed, setTyped] = useState('')
  // Keep the typed text, such as "19.9", as long as it stands for the current value.
  const text = toCents(typed) === value ? typed : value ? formatDollars(value) : ''
  return (
    <EntryField
      type="number"
      label={label}
      placeholder={placeholder}
      value={text}
      onChange={(changed) => {
        setTyped(changed)
        onChange(toCents(changed))
      }}
      error={error}
      hint={hint}
    />
  )
}
