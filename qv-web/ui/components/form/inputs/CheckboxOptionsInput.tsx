import { ChoiceOption } from '../../../dsc/input/ChoiceOption'
import { isSameChoice } from '../answers'
import type { FormInputProps } from '../formSchema'

export default function CheckboxOptionsInput(props: FormInputProps<unknown[]>) {
  const { name, labelId, errorId, value, options = [], classes, onChange, onBlur } = props
  const ticked = Array.isArray(value) ? value : []
  return (
    <div role="group" aria-labelledby={labelId} aria-describedby={errorId} className={`form-choices ${classes.checkboxList ?? ''}`}>
      {options.map((option) => (
        <div key={String(option.value)} className={classes.checkboxListItem}>
          <ChoiceOption
            type="checkbox"
            {...{ name, onBlur }}
            value={String(option.value)}
            text={option.text}
            className={classes.checkbox}
            labelClassName={classes.checkboxLabel}
            checked={ticked.some((entry) => isSameChoice(entry, option.value))}
            onChange={({ target }) =>
              onChange(target.checked ? [...ticked, option.value] : ticked.filter((entry) => !isSameChoice(entry, option.value)))
            }
          />
        </div>
      ))}
    </div>
  )
}
