import type { FormInputProps } from '../formSchema'
import TextInput from './TextInput'

export default function PasswordInput(props: FormInputProps<string>) {
  return <TextInput {...props} type="password" />
}
