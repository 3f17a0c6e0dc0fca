import type { FormInputProps } from '../formSchema'
import TextInput from './TextInput'

export default function EmailInput(props: FormInputProps<string>) {
  return <TextInput autoComplete="email" {...props} type="email" />
}
