import { type InputHTMLAttributes, type ReactNode, useId } from 'react'
import '../../dsc/input/field.css'
import './AccountField.css'
import { FieldErrorMessage } from './FieldErrorMessage'

interface AccountFieldProps extends Omit<InputHTMLAttributes<HTMLInputElement>, 'onChange' | 'placeholder'> {
  label: string
  onChange(text: string): void
  error?: string
  /** Then the message is no error yet. */
  isPending?: boolean
  /** Below the field while nothing is wrong. */
  hint?: ReactNode
}

/** One line of text with its name above it and what is wrong below. */
export function AccountField({ label, onChange, error, isPending = false, hint, ...input }: AccountFieldProps) {
  const ownId = useId()
  const id = input.id ?? ownId
  const isWrong = Boolean(error) && !isPending
  const note = error || hint
  return (
    <div className="account-field">
      <label className="field-label" htmlFor={id}>
        {label}
      </label>
      <input
        maxLength={256}
        {...input}
        id={id}
        className={`text-field ${input.className ?? ''}`.trimEnd()}
        aria-invalid={isWrong}
        aria-describedby={note ? `${id}-note` : undefined}
        onChange={({ target }) => onChange(target.value)}
      />
      {note && <div id={`${id}-note`}>{isWrong ? <FieldErrorMessage error={error} /> : <p className="account-hint">{note}</p>}</div>}
    </div>
  )
}
