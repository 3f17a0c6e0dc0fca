import type { ChangeEvent, ComponentProps, ReactNode } from 'react'
import { Field, type FieldFrame } from './Field'
import { GrowingTextArea } from './GrowingTextArea'

export interface TextFieldProps extends FieldFrame, Omit<ComponentProps<'input'>, 'id' | 'value' | 'onChange'> {
  value?: string | number
  onChange?(text: string, event: ChangeEvent<HTMLInputElement>): void
  /** Makes it a multi-line field that grows with its text. */
  rows?: number
  /** Inside the field, before the text. */
  icon?: ReactNode
}

/**
 * A field for text, numbers, dates or times. Without a label, the placeholder is its accessible name. All other attributes are passed on to
 * the input.
 */
export function TextField(props: TextFieldProps) {
  const { id, label, hint, error, isPending, count, button, icon, rows, className = '', onChange, ...input } = props
  // `GrowingTextArea` takes the same attributes as an input.
  const Control = (rows ? GrowingTextArea : 'input') as 'input'
  return (
    <Field {...{ id, label, hint, error, isPending, count, button }}>
      {(control) => (
        <>
          {icon}
          <Control
            aria-label={label ? undefined : input.placeholder}
            {...control}
            {...(rows && { rows })}
            {...input}
            className={`text-field ${className}`.trimEnd()}
            onChange={(event) => onChange?.(event.target.value, event)}
          />
        </>
      )}
    </Field>
  )
}
