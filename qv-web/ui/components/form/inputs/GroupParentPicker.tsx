import { useCurrentUser } from 'qv-core/client/currentUser'
import { useEffect } from 'react'
import { SelectField } from '../../../dsc/input/SelectField'
import { isAnswered } from '../answers'
import type { FormInputProps } from '../formSchema'
import { fieldAttributes } from './fieldAttributes'
import { listParentGroups } from './parentGroups'

export default function GroupParentPicker(props: FormInputProps<string>) {
  const { name, value = '', questionAnswers, classes, onChange, onPrefill } = props
  const { currentUser } = useCurrentUser()
  const { defaultId, entries } = listParentGroups(currentUser)

  // biome-ignore lint/correctness/useExhaustiveDependencies: the default is set on mount only
  useEffect(() => {
    if (defaultId && !isAnswered(questionAnswers, name)) onPrefill(defaultId)
  }, [])

  return (
    <SelectField
      {...fieldAttributes(props)}
      className={classes.select}
      value={value}
      // "No parent" is an answer too. An empty text would clear the answer, and the default would be set again.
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
