import { TextField } from '../../../dsc/input/TextField'
import { useCapitals } from '../../../dsc/input/useCapitals'
import type { FormInputProps } from '../formSchema'
import { fieldAttributes } from './fieldAttributes'

/** A group's invite code, with which people join. It can't be changed once it is set. */
export default function GroupCodeInput(props: FormInputProps<string>) {
  const { value = '', questionAnswers, placeholder, classes, onChange, onKeyDown } = props
  const { formMode, alreadyValidShortCode } = questionAnswers
  const field = useCapitals(value.trim().toUpperCase(), onChange)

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
      {...field}
      onKeyDown={onKeyDown}
    />
  )
}
