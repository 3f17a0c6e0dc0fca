import { useEffect } from 'react'
import { ChoiceOption } from '../../../dsc/input/ChoiceOption'
import { isAnswered } from '../answers'
import type { FormInputProps } from '../formSchema'
import { fieldAttributes } from './fieldAttributes'

/** One box. Ticked it answers with the question's default, cleared with nothing. */
export default function CheckboxInput(props: FormInputProps<unknown> & { defaultChecked?: boolean }) {
  const { name, value = true, text, questionAnswers, classes, defaultChecked = false, onChange, onPrefill } = props

  // biome-ignore lint/correctness/useExhaustiveDependencies: later the person decides.
  useEffect(() => {
    if (defaultChecked && !isAnswered(questionAnswers, name)) onPrefill(value)
  }, [])

  return (
    <div className={classes.checkboxInput}>
      <ChoiceOption
        {...fieldAttributes(props)}
        type="checkbox"
        value={String(value)}
        text={text}
        className={classes.checkbox}
        labelClassName={classes.checkboxLabel}
        aria-labelledby={undefined}
        checked={questionAnswers[name] !== undefined}
        onChange={({ target }) => onChange(target.checked ? value : undefined)}
      />
    </div>
  )
}
