import type { ChangeEvent } from 'react'
import { TextField } from '../../../dsc/input/TextField'
import type { FormInputProps } from '../formSchema'
import { fieldAttributes } from './fieldAttributes'

/** A group's invite code, with which people join. It can't be changed once it is set. */
export default function GroupCodeInput(props: FormInputProps<string>) {
  const { value = '', questionAnswers, placeholder, classes, onChange, onKeyDown } = props
  const { formMode, alreadyValidShortCode } = questionAnswers

  function change(text: string, { target }: ChangeEvent<HTMLInputElement>) {
    const cursor = target.selectionStart
    const code = text.trim().toUpperCase()
    // Set the value before React does, or the cursor would jump to the end.
    target.value = code
    target.setSelectionRange(cursor, cursor)
    onChange(code)
  }

  if (formMode === 'edit' && alreadyValidShortCode) {
    return (
      <h3>
        Join Code: <b>{String(alreadyValidShortCode)}</b>
      </h3>
    )
  }
  return (
    <TextField
      {...fieldAttributes(props)}
      className={classes.input}
      placeholder={placeholder}
      autoComplete="off"
      value={value.trim().toUpperCase()}
      onChange={change}
      onKeyDown={onKeyDown}
    />
  )
}
