import { type ChangeEvent, useState } from 'react'
import { TextField, type TextFieldProps } from './TextField'

interface CountedTextInputProps extends Omit<TextFieldProps, 'placeholder' | 'className' | 'error' | 'count' | 'onChange'> {
  value?: string
  defaultValue?: string
  classNames?: string
  placeHolder?: string
  showCount?: boolean
  maxCharacter?: number
  validateFunc?(text: string): boolean
  validateMsg?: string
  handleChange(event: ChangeEvent<HTMLInputElement>, isNumber: boolean): void
}

/** A text field that shows how many characters are left, and validates the text once it has been changed. */
export function CountedTextInput(props: CountedTextInputProps) {
  const { classNames, placeHolder, showCount, maxCharacter = 0, validateFunc, validateMsg, handleChange, ...field } = props
  const [typed, setTyped] = useState(field.defaultValue ?? '')
  const [isInvalid, setIsInvalid] = useState(false)
  return (
    <TextField
      {...field}
      className={classNames}
      placeholder={placeHolder}
      error={isInvalid && (validateMsg ?? true)}
      count={showCount ? maxCharacter - (field.value ?? typed).length : undefined}
      onChange={(text, event) => {
        setTyped(text)
        if (validateFunc) setIsInvalid(!validateFunc(text))
        handleChange(event, field.type === 'number')
      }}
    />
  )
}
