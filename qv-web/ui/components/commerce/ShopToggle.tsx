import { Toggle } from '../../dsc/input/Toggle'
import './commerce.css'

interface ShopToggleProps {
  label: string
  value: boolean
  onChange(value: boolean): void
}

export const ShopToggle = ({ label, value, onChange }: ShopToggleProps) => (
  <label className="shop-row">
    <span>{label}</span>
    <Toggle aria-label={label} value={value} onChange={onChange} />
  </label>
)
