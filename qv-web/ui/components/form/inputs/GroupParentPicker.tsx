import { useCurrentUser } from 'qv-core/client/currentUser'
import { useEffect } from 'react'
import { SelectField } from '../../../dsc/input/SelectField'
import { isAnswered } from '../answers'
import type { FormInputProps } from '../formSchema'
import { fieldAttributes } from './fieldAttributes'
import { listParentGroups } from './parentGroups'

/** The group that a new one will belong to. */
export default function WrappedGroupParent(props: FormInputProps<string>) {
  const { name, value = '', questionAnswers, classes, onChange, onPrefill } = props
  const { currentUser } = useCurrentUser()
  const { usualId, entries } = listParentGroups(currentUser)

  // biome-ignore lint/correctness/useExhaustiveDependencies: later the person chooses.
  useEffect(() => {
    if (usualId && !isAnswered(questionAnswers, name)) onPrefill(usualId)
  }, [])

  return (
    <SelectField
      {...fieldAttributes(props)}
      className={classes.select}
      value={value}
      // A group without a parent is a choice too: its answer is kept, and holds nothing.
      onChange={(groupId) => onChange(groupId || undefined)}
    >
      {entries.map(({ value: id, text }) => (
        <option key={text} value={id}>
          {text}
        </option>
      ))}
    </SelectField>
  )
}
