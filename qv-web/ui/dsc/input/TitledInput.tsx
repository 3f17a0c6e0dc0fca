import type { ComponentProps } from 'react'
import './field.css'

interface TitledInputProps extends Omit<ComponentProps<'input'>, 'title' | 'onChange'> {
  title: string
  onChange(text: string): void
}

/** A day, a time or a number, in the platform's own field with its title above. */
export const TitledInput = ({ title, onChange, ...input }: TitledInputProps) => (
  <label>
    <span className="field-title">{title}</span>
    <input className="text-field" {...input} onChange={({ target }) => onChange(target.value)} />
  </label>
)
