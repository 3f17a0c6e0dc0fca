import type { ChangeEvent, ComponentProps, ReactNode } from 'react'
import { Field, type FieldWords } from './Field'
import { GrowingTextArea } from './GrowingTextArea'

export interface TextFieldProps extends FieldWords, Omit<ComponentProps<'input'>, 'id' | 'value' | 'onChange'> {
  value?: string | number
  onChange?(text: string, event: ChangeEvent<HTMLInputElement>): void
  /** Makes it a field of several lines, which grows with its text. */
  rows?: number
  /** Inside, before the text. */
  icon?: ReactNode
}

/** A text, a number, a day or a time. Without a label, its placeholder is its name. All other attributes are the input's own. */
export function TextField(props: TextFieldProps) {
  const { id, label, hint, error, isPending, count, button, icon, rows, className = '', onChange, ...input } = props
  // Both take the same attributes.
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
