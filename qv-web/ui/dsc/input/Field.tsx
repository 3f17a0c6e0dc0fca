import { type ReactNode, useId } from 'react'
import './Field.css'

/** What is displayed around a control. */
export interface FieldFrame {
  id?: string
  /** The field's name, shown above it. */
  label?: ReactNode
  /** Shown below the control unless there is an error. */
  hint?: ReactNode
  /** The error message, or `true` to mark the control as invalid without a message. */
  error?: ReactNode
  /** The value is still being checked: `error` holds a progress message, not an error. */
  isPending?: boolean
  /** How many characters are left, or how many of the allowed ones are used, such as "12/500". */
  count?: ReactNode
  /** Beside the control. */
  button?: ReactNode
}

/** Links a control to its label and notes. */
export interface ControlAttributes {
  id: string
  'aria-invalid'?: true
  'aria-describedby'?: string
}

/** A form control with its label above, and its hint or error below. */
export function Field(props: FieldFrame & { children(control: ControlAttributes): ReactNode }) {
  const { label, hint, error, isPending, count, button, children } = props
  const ownId = useId()
  const id = props.id ?? ownId
  const hasError = Boolean(error) && !isPending
  const note = hasError && error !== true ? error : hint
  const noteId = note ? `${id}-note` : undefined
  const pendingId = isPending ? `${id}-pending` : undefined
  return (
    <div className="field">
      {label && (
        <label className="field-label" htmlFor={id}>
          {label}
        </label>
      )}
      {/* The progress message is beside the label, so that nothing below moves when it appears or disappears. */}
      {isPending && (
        <span id={pendingId} className="field-pending">
          {error}
        </span>
      )}
      {children({ id, 'aria-invalid': hasError || undefined, 'aria-describedby': pendingId ?? noteId })}
      {button && <div className="field-button">{button}</div>}
      {note && (
        // A new element for each state, so that screen readers announce errors.
        <p
          key={String(hasError)}
          id={noteId}
          className={hasError ? 'input-validation-msg' : 'field-hint'}
          role={hasError ? 'alert' : undefined}
        >
          {note}
        </p>
      )}
      {count !== undefined && <p className="field-count">{count}</p>}
    </div>
  )
}
