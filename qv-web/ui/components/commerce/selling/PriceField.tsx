import { formatDollars } from 'qv-core/rules/money'
import { toLatinDigits } from 'qv-core/utilities/numbers'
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

/** A point or comma before the last one or two digits begins the cents. Others separate thousands. */
function toCents(text: string) {
  const [, dollars = '', cents = ''] = /^(.*?)(?:[.,](\d\d?))?$/.exec(toLatinDigits(text).replace(/[^\d.,]/g, '')) ?? []
  return Number(dollars.replace(/\D/g, '') + cents.padEnd(2, '0'))
}

/**
 * The user types dollars, while the value is in cents. It isn't a number field, because browsers set to English ignore the comma there:
 * "12,50" would become 1250.
 */
export function PriceField({ label, placeholder = '00.00', value, onChange, error, hint }: PriceFieldProps) {
  const [typed, setTyped] = useState('')
  // Keep the typed text, such as "19.9", as long as it stands for the current value.
  const text = toCents(typed) === value ? typed : value ? formatDollars(value) : ''
  return (
    <EntryField
      inputMode="decimal"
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
