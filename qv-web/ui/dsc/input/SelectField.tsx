import type { ChangeEvent, ComponentProps } from 'react'
import { Field, type FieldWords } from './Field'

interface SelectFieldProps extends Omit<FieldWords, 'count'>, Omit<ComponentProps<'select'>, 'id' | 'onChange'> {
  onChange(value: string, event: ChangeEvent<HTMLSelectElement>): void
}

/** One of the options between its tags, from the platform's own list. All other attributes are the select's own. */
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
