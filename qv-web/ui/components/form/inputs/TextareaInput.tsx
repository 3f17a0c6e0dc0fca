import '../../../dsc/input/field.css'
import { GrowingTextArea } from '../../../dsc/input/GrowingTextArea'
import type { FormInputProps } from '../formSchema'
import { fieldAttributes } from './fieldAttributes'

export default function TextareaInput(props: FormInputProps<string>) {
  const { value = '', placeholder, classes, onChange } = props
  return (
    <GrowingTextArea
      {...fieldAttributes(props)}
      className={`text-field form-textarea ${classes.input ?? ''}`}
      placeholder={placeholder}
      autoComplete="off"
      maxLength={500}
      value={value}
      onChange={({ target }) => onChange(target.value)}
    />
  )
}
