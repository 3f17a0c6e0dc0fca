import { ChoiceOption } from '../../../dsc/input/ChoiceOption'
import { isChosen } from '../answers'
import type { FormInputProps } from '../formSchema'

export default function RadioOptionsInput(props: FormInputProps<unknown>) {
  const { name, labelId, errorId, value, options = [], required, classes, onChange, onBlur } = props
  return (
    <div role="radiogroup" aria-labelledby={labelId} aria-describedby={errorId} className={`form-choices ${classes.radioList ?? ''}`}>
      {options.map((option) => (
        <div key={String(option.value)} className={classes.radioListItem}>
          <ChoiceOption
            type="radio"
            {...{ name, required, onBlur }}
            value={String(option.value)}
            text={option.text}
            className={classes.radio}
            labelClassName={classes.radioLabel}
            checked={isChosen(option, value)}
            onChange={() => onChange(option.value)}
          />
        </div>
      ))}
    </div>
  )
}
