import { type ReactNode, useId } from 'react'
import './Field.css'

/** What stands around a control. */
export interface FieldFrame {
  id?: string
  /** What the field is called, above it. */
  label?: ReactNode
  /** Below it, until something is wrong. */
  hint?: ReactNode
  /** What is wrong with it; `true` where others say it. */
  error?: ReactNode
  /** The answer is being checked: what stands in `error` is none yet. */
  isPending?: boolean
  /** How much is written, or may be. */
  count?: ReactNode
  /** Beside the control. */
  button?: ReactNode
}

/** Ties a control to its label and to the words below it. */
export interface ControlAttributes {
  id: string
  'aria-invalid'?: true
  'aria-describedby'?: string
}

/** Whatever is filled in or chosen, with its name above it and below it what there is to say. */
export function Field(props: FieldFrame & { children(control: ControlAttributes): ReactNode }) {
  const { label, hint, error, isPending, count, button, children } = props
  const ownId = useId()
  const id = props.id ?? ownId
  const isWrong = Boolean(error) && !isPending
  const note = isWrong && error !== true ? error : hint
  const noteId = note ? `${id}-note` : undefined
  const pendingId = isPending ? `${id}-pending` : undefined
  return (
    <div className="field">
      {label && (
        <label className="field-label" htmlFor={id}>
          {label}
        </label>
      )}
      {/* It comes and goes while somebody reaches for what is below. */}
      {isPending && (
        <span id={pendingId} className="field-pending">
          {error}
        </span>
      )}
      {children({ id, 'aria-invalid': isWrong || undefined, 'aria-describedby': pendingId ?? noteId })}
      {button && <div className="field-button">{button}</div>}
      {note && (
        // Each is an element of its own, so that what is wrong is read out when it comes.
        <p
          key={String(isWrong)}
          id={noteId}
          className={isWrong ? 'input-validation-msg' : 'field-hint'}
          role={isWrong ? 'alert' : undefined}
        >
          {note}
        </p>
      )}
      {count !== undefined && <p className="field-count">{count}</p>}
    </div>
  )
}
