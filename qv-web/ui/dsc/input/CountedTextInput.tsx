import { type ChangeEvent, type CSSProperties, useId, useState } from 'react'
import './field.css'

interface CountedTextInputProps {
  id?: string
  type?: string
  name?: string
  style?: CSSProperties
  value?: string
  defaultValue?: string
  autoComplete?: string
  onFocus?(): void
  onBlur?(): void
  disabled?: boolean
  classNames?: string
  maxLength?: number
  placeHolder?: string
  showCount?: boolean
  maxCharacter?: number
  validateFunc?(text: string): boolean
  validateMsg?: string
  handleChange(event: ChangeEvent<HTMLInputElement>, isNumber: boolean): void
}

export function CountedTextInput(props: CountedTextInputProps) {
  const { classNames = 'text-field', placeHolder, showCount, maxCharacter = 0, validateFunc, validateMsg, handleChange, ...input } = props
  const messageId = useId()
  const [length, setLength] = useState((input.value ?? input.defaultValue ?? '').length)
  const [isInvalid, setIsInvalid] = useState(false)

  function change(event: ChangeEvent<HTMLInputElement>) {
    const text = event.target.value
    if (validateFunc) setIsInvalid(!validateFunc(text))
    setLength(text.length)
    handleChange(event, input.type === 'number')
  }

  return (
    <>
      {isInvalid && validateMsg && (
        <p id={messageId} className="input-validation-msg" role="alert">
          {validateMsg}
        </p>
      )}
      <input
        {...input}
        className={classNames}
        placeholder={placeHolder}
        aria-invalid={isInvalid}
        aria-describedby={isInvalid ? messageId : undefined}
        onChange={change}
      />
      {showCount && <div className="field-count">{maxCharacter - length}</div>}
    </>
  )
}
