import { CountrySelect } from '../../generic/countries'
import type { FormInputProps } from '../formSchema'

const NONE = '-none-'

export default function CountryPicker({ id, name, value = NONE, classes, onChange }: FormInputProps<string>) {
  return (
    <CountrySelect
      id={id}
      name={name}
      className={classes.select}
      value={value}
      handleChange={({ target }) => onChange(target.value === NONE ? '' : target.value)}
    />
  )
}
