import type { ChangeEvent, ComponentProps } from 'react'
import { Field, type FieldFrame } from './Field'

interface SelectFieldProps extends Omit<FieldFrame, 'count'>, Omit<ComponentProps<'select'>, 'id' | 'onChange'> {
  onChange(value: string, event: ChangeEvent<HTMLSelectElement>): void
}

/** A native select with its options as children. All other attributes are passed on to it. */
export function SelectField({ id, label, hint, error, isPending, button, className = '', onChange, ...select }: SelectFieldProps) {
  return (
    <Field {...{ id, label, hint, error, isPending, button }}>
      {(control) => (
        <select
          {...control}
          {...select}
          className={`text-field ${className}`.trimEnd()}
          onChange={(event) => onChange(event.target.value, event)}
        />
      )}
    </Field>
  )
}
