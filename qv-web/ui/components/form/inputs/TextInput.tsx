import type { InputHTMLAttributes } from 'react'
import { TextField } from '../../../dsc/input/TextField'
import type { FormInputProps } from '../formSchema'
import { fieldAttributes } from './fieldAttributes'

type FieldKind = Pick<InputHTMLAttributes<HTMLInputElement>, 'type' | 'inputMode' | 'autoComplete' | 'maxLength'>

export default function TextInput(props: FormInputProps<string> & FieldKind) {
  const { value = '', placeholder, classes, onChange, onKeyDown, type = 'text', inputMode, autoComplete, maxLength } = props
  return (
    <TextField
      {...fieldAttributes(props)}
      {...{ type, inputMode, autoComplete, maxLength, placeholder, onKeyDown }}
      className={classes.input}
      value={String(value).trimStart()}
      onChange={(text) => onChange(text)}
    />
  )
}
