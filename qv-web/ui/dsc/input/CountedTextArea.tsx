import { type ChangeEvent, useState } from 'react'
import { TextField, type TextFieldProps } from './TextField'

interface CountedTextAreaProps extends Omit<TextFieldProps, 'title' | 'label' | 'className' | 'count' | 'maxLength' | 'rows' | 'onChange'> {
  /** Also used as the element's id. */
  name: string
  title?: string
  value?: string
  defaultValue?: string
  defaultClasses?: string
  maxCharacter?: number
  minHeight?: number | string
  /** Starts with a single line. */
  autoResize?: boolean
  showCount?: boolean
  handleChange?(event: ChangeEvent<HTMLInputElement>): void
}

/** A multi-line field that shows how many characters are left. */
export function CountedTextArea(props: CountedTextAreaProps) {
  const { title, defaultClasses, maxCharacter = 0, minHeight, autoResize, showCount = true, handleChange, ...field } = props
  const [typed, setTyped] = useState(field.defaultValue ?? '')
  return (
    <TextField
      id={field.name}
      {...field}
      label={title}
      className={defaultClasses}
      rows={autoResize ? 1 : 3}
      maxLength={maxCharacter || undefined}
      style={{ minHeight }}
      count={showCount ? maxCharacter - (field.value ?? typed).length : undefined}
      onChange={(text, event) => {
        setTyped(text)
        handleChange?.(event)
      }}
    />
  )
}
