import { useEffect, useRef } from 'react'
import { SelectField } from '../../../dsc/input/SelectField'
import type { FormInputProps } from '../formSchema'
import { fieldAttributes } from './fieldAttributes'

export default function SelectInput(props: FormInputProps<unknown>) {
  const { value, options = [], classes, onChange, onPrefill } = props
  const select = useRef<HTMLSelectElement>(null)

  // The option that the select shows initially counts as chosen.
  // biome-ignore lint/correctness/useExhaustiveDependencies: the default is set on mount only
  useEffect(() => {
    const shown = select.current!.value
    if (shown !== value) onPrefill(shown)
  }, [])

  return (
    <SelectField
      ref={select}
      {...fieldAttributes(props)}
      className={classes.select}
      value={value === undefined ? undefined : String(value)}
      onChange={onChange}
    >
      {options.map((option) => (
        <option key={String(option.value)} value={String(option.value)}>
          {option.text}
        </option>
      ))}
    </SelectField>
  )
}
