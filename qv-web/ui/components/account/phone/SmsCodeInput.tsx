import { type ClipboardEvent, type KeyboardEvent, useLayoutEffect, useRef, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { type CodeCells, deleteDigit, isEnabledCell, NO_CODE, pasteCode, typeDigit } from './smsCode'
import './SmsCodeInput.css'

interface SmsCodeInputProps {
  setCode(code: string): void
  invalidCode: boolean
  setInvalidCode(isInvalid: boolean): void
}

export function SmsCodeInput({ setCode, invalidCode, setInvalidCode }: SmsCodeInputProps) {
  const [cells, setCells] = useState(NO_CODE)

  function change(next: CodeCells) {
    if (next === cells) return
    setCells(next)
    setInvalidCode(false)
    setCode(next.digits.join(''))
  }

  return (
    <div className="code-input">
      {cells.digits.map((digit, index) => (
        <SmsCodeCell
          key={index}
          index={index}
          digit={digit}
          disabled={!isEnabledCell(cells, index)}
          isInvalid={invalidCode}
          focus={cells.focus === index ? cells : undefined}
          onDigit={(typed) => change(typeDigit(cells, index, typed))}
          onDelete={() => change(deleteDigit(cells, index))}
          onPaste={(text) => change(pasteCode(cells, index, text))}
        />
      ))}
    </div>
  )
}

interface SmsCodeCellProps {
  index: number
  digit: string
  disabled: boolean
  isInvalid: boolean
  /** Only set for the cell that should have the focus. Each change of the code passes a new object, so that the effect runs again. */
  focus: CodeCells | undefined
  onDigit(digit: string): void
  onDelete(): void
  onPaste(text: string): void
}

function SmsCodeCell({ index, digit, disabled, isInvalid, focus, onDigit, onDelete, onPaste }: SmsCodeCellProps) {
  const { t } = useTranslation()
  const input = useRef<HTMLInputElement>(null)
  useLayoutEffect(() => {
    if (!focus) return
    input.current!.focus()
    input.current!.select()
  }, [focus])

  function handleKeyDown(event: KeyboardEvent) {
    if (event.ctrlKey || event.metaKey || event.altKey) return
    if (event.key === 'Backspace') onDelete()
    else if (/^\d$/.test(event.key)) onDigit(event.key)
    else return
    event.preventDefault()
  }

  /** On-screen keyboards don't report keys, and phones can autofill the code, so the change event is what counts. */
  function takeChange(text: string) {
    if (!text) onDelete()
    else if (text.length > 2) onPaste(text)
    else onDigit(text.replace(digit, ''))
  }

  function paste(event: ClipboardEvent) {
    event.preventDefault()
    onPaste(event.clipboardData.getData('text/plain'))
  }

  return (
    <input
      ref={input}
      type="tel"
      className={isInvalid ? 'error' : undefined}
      size={1}
      pattern="[0-9]{0,1}"
      required
      autoComplete={index === 0 ? 'one-time-code' : 'off'}
      aria-label={t('common:imports.qvWeb.ui.pages.signup.stepOne.sms_digit', 'Digit {{number}} of the code', { number: index + 1 })}
      aria-invalid={isInvalid}
      value={digit}
      disabled={disabled}
      onFocus={({ target }) => target.select()}
      onKeyDown={handleKeyDown}
      onPaste={paste}
      onChange={({ target }) => takeChange(target.value)}
    />
  )
}
