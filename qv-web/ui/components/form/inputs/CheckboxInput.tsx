import { useEffect } from 'react'
import { ChoiceOption } from '../../../dsc/input/ChoiceOption'
import { isAnswered } from '../answers'
import type { FormInputProps } from '../formSchema'
import { fieldAttributes } from './fieldAttributes'

/** A single checkbox. Its answer is the question's default when checked, and `undefined` when cleared. */
export default function CheckboxInput(props: FormInputProps<unknown> & { defaultChecked?: boolean }) {
  const { name, value = true, text, questionAnswers, classes, defaultChecked = false, onChange, onPrefill } = props

  // biome-ignore lint/correctness/useExhaustiveDependencies: the default is set on mount only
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
