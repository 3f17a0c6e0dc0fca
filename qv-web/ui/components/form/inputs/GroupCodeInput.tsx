import type { ChangeEvent } from 'react'
import { TextField } from '../../../dsc/input/TextField'
import type { FormInputProps } from '../formSchema'
import { fieldAttributes } from './fieldAttributes'

/** The code with which people join a group. Once a group has one it stays. */
export default function GroupCodeInput(props: FormInputProps<string>) {
  const { value = '', questionAnswers, placeholder, classes, onChange, onKeyDown } = props
  const { formMode, alreadyValidShortCode } = questionAnswers

  function change(text: string, { target }: ChangeEvent<HTMLInputElement>) {
    const place = target.selectionStart
    const code = text.trim().toUpperCase()
    // Put in by React, the changed letters would send the cursor to the end.
    target.value = code
    target.setSelectionRange(place, place)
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
