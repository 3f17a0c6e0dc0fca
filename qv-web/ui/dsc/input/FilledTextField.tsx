import './FilledTextField.css'
import { TextField, type TextFieldProps } from './TextField'

interface FilledTextFieldProps extends Omit<TextFieldProps, 'label' | 'hint' | 'placeholder'> {
  label?: string
  multiline?: boolean
  /** In red when there is an error. */
  helperText?: string
}

/** A field whose label lies inside it and makes room for the text. */
export function FilledTextField({ label, multiline, rows = 4, error, helperText, className = '', ...field }: FilledTextFieldProps) {
  return (
    <TextField
      autoComplete="off"
      {...field}
      label={
        <>
          {label}
          {field.required && ' *'}
        </>
      }
      rows={multiline ? rows : undefined}
      error={error && (helperText ?? error)}
      hint={helperText}
      className={`filled-text-field ${className}`.trimEnd()}
      // The blank lets the style sheet tell an empty field.
      placeholder=" "
    />
  )
}
