import { TextField, type TextFieldProps } from './TextField'

interface FilledTextFieldProps extends Omit<TextFieldProps, 'label' | 'hint'> {
  label?: string
  multiline?: boolean
  /** Red if there is an error. */
  helperText?: string
}

/** A text field with an asterisk after its label if it is required. */
export function FilledTextField({ label, multiline, rows = 4, error, helperText, ...field }: FilledTextFieldProps) {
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
    />
  )
}
