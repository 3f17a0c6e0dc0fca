import { formatDollars } from 'qv-core/utilities/money'
import { FilledTextField } from '../../../dsc/input/FilledTextField'

interface PriceFieldProps {
  label: string
  /** In cents. */
  value?: number | null
  onChange(cents: number): void
  fault?: string
}

/** Dollars for who types, cents for everybody else. */
export const PriceField = ({ label, value, onChange, fault }: PriceFieldProps) => (
  <FilledTextField
    type="number"
    label={label}
    required
    defaultValue={value ? formatDollars(value) : ''}
    onChange={(text) => onChange(Math.round(Number(text) * 100))}
    error={Boolean(fault)}
    helperText={fault}
  />
)
