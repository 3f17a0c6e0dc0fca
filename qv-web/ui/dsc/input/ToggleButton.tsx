import type { MouseEvent } from 'react'
import './ToggleButton.css'

interface ToggleButtonProps {
  id?: string
  name: string
  toggleValue?: boolean
  defaultValue?: boolean
  offOption: string
  onOption: string
  inverted?: boolean
  /** What is being switched. The text beside it only shows the state. */
  'aria-label'?: string
  'aria-labelledby'?: string
  handleToggle(event: MouseEvent<HTMLInputElement>, value: boolean): void
}

/** A switch that shows its state as text. */
export function ToggleButton(props: ToggleButtonProps) {
  const { id, name, toggleValue = false, defaultValue = false, offOption, onOption, inverted, handleToggle } = props
  const isOn = inverted ? !toggleValue : toggleValue || defaultValue
  return (
    <label className="togglebutton">
      <input
        id={id}
        name={name}
        data-name={name}
        type="checkbox"
        role="switch"
        aria-checked={isOn}
        aria-label={props['aria-label']}
        aria-labelledby={props['aria-labelledby']}
        value={String(toggleValue)}
        checked={isOn}
        readOnly
        onClick={(event) => handleToggle(event, !toggleValue)}
      />
      <span className="buttontoggle" />
      <span className="buttontext">{offOption}</span>
      <span className="buttontext">{onOption}</span>
    </label>
  )
}
