import type { FormInputProps } from '../formSchema'

/** Connects a field to its question, label and error message. */
export const fieldAttributes = <Value>({ name, id, labelId, errorId, required, onBlur }: FormInputProps<Value>) => ({
  name,
  id,
  required,
  'aria-labelledby': labelId,
  'aria-invalid': !!errorId,
  'aria-describedby': errorId,
  onBlur,
})
