import { useState } from 'react'
import type { FormInputProps } from '../formSchema'

export default function HiddenInput({ name, value }: FormInputProps<string>) {
  const [initialValue] = useState(value)
  return <input type="hidden" name={name} value={initialValue} />
}
