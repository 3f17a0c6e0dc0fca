import { TextField } from '../../../dsc/input/TextField'
import type { FormInputProps } from '../formSchema'
import { fieldAttributes } from './fieldAttributes'

export default function TextareaInput(props: FormInputProps<string>) {
  const { value = '', placeholder, classes, onChange } = props
  return (
    <TextField
      {...fieldAttributes(props)}
      rows={3}
      className={classes.input}
      placeholder={placeholder}
      autoComplete="off"
      maxLength={500}
      value={value}
      onChange={(text) => onChange(text)}
    />
  )
}
