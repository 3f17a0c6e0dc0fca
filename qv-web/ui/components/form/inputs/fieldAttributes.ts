import type { FormInputProps } from '../formSchema'

/** What ties a field to its question, its label and the message beside it. */
export const fieldAttributes = <Value>({ name, id, labelId, errorId, required, onBlur }: FormInputProps<Value>) => ({
  name,
  id,
  required,
  'aria-labelledby': labelId,
  'aria-invalid': !!errorId,
  'aria-describedby': errorId,
  onBlur,
})
