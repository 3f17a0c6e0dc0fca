import { useId } from 'react'
import './FilledTextField.css'
import { GrowingTextArea } from './GrowingTextArea'

interface FilledTextFieldProps {
  id?: string
  name?: string
  label?: string
  value?: string
  defaultValue?: string
  onChange?(text: string): void
  type?: string
  multiline?: boolean
  rows?: number
  maxLength?: number
  required?: boolean
  error?: boolean
  helperText?: string
  disabled?: boolean
  className?: string
  autoComplete?: string
}

/** A field whose label lies inside it and makes room for the text. */
export function FilledTextField(props: FilledTextFieldProps) {
  const { label, onChange, type, multiline, rows = 4, error = false, helperText, className = '', autoComplete = 'off', ...field } = props
  const ownId = useId()
  const id = field.id ?? ownId
  const attributes = {
    ...field,
    id,
    autoComplete,
    // The blank lets the style sheet tell an empty field.
    placeholder: ' ',
    'aria-invalid': error,
    'aria-describedby': helperText ? `${id}-help` : undefined,
    onChange: ({ target }: { target: { value: string } }) => onChange?.(target.value),
  }
  return (
    <div className={`filled-text-field ${className}`}>
      {multiline ? <GrowingTextArea {...attributes} rows={rows} /> : <input {...attributes} type={type} />}
      <label htmlFor={id}>
        {label}
        {field.required && ' *'}
      </label>
      {helperText && <p id={`${id}-help`}>{helperText}</p>}
    </div>
  )
}
