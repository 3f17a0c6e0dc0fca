import type { ReactNode } from 'react'
import { ChevronDownIcon } from '../../../dsc/icons'
import './ChoicePicker.css'
import type { TimeWindow } from './timeWindows'

interface ChoicePickerProps {
  title: string
  value: string
  options: { value: string; text: string }[]
  onChange(value: string): void
  /** How the current choice is displayed. */
  children: ReactNode
}

/** Custom content with an invisible native select on top of it. */
export function ChoicePicker({ title, value, options, onChange, children }: ChoicePickerProps) {
  return (
    <span className="choice-picker">
      {children}
      <ChevronDownIcon size={16} />
      <select aria-label={title} value={value} onChange={({ target }) => onChange(target.value)}>
        {options.map((option) => (
          <option key={option.value} value={option.value}>
            {option.text}
          </option>
        ))}
      </select>
    </span>
  )
}

interface TimeWindowPickerProps {
  windows: TimeWindow[]
  selected: TimeWindow
  onChange(id: string): void
}

export const TimeWindowPicker = ({ windows, selected, onChange }: TimeWindowPickerProps) => (
  <ChoicePicker title="Time" value={selected.id} options={windows.map(({ id, label }) => ({ value: id, text: label }))} onChange={onChange}>
    {selected.label}
  </ChoicePicker>
)
