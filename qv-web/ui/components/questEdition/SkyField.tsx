import { type InputHTMLAttributes, type ReactNode, useId } from 'react'
import './SkyField.css'
import { Trouble } from './SkyPage'

export interface SkyFieldProps extends Omit<InputHTMLAttributes<HTMLInputElement>, 'onChange' | 'placeholder'> {
  label: string
  icon?: ReactNode
  onChange(text: string): void
  error?: string
  /** Then the message is no error yet. */
  isPending?: boolean
}

/** One line of text; its name stands in it until something is typed. */
export function SkyField({ label, icon, onChange, error, isPending = false, ...input }: SkyFieldProps) {
  const id = useId()
  return (
    <div className="sky-field">
      <label>
        {icon}
        <input
          maxLength={256}
          {...input}
          aria-label={label}
          placeholder={label}
          aria-invalid={Boolean(error) && !isPending}
          aria-describedby={error ? id : undefined}
          onChange={({ target }) => onChange(target.value)}
        />
      </label>
      {error && <div id={id}>{isPending ? <p>{error}</p> : <Trouble>{error}</Trouble>}</div>}
    </div>
  )
}
