import { usePaginatedGroupTemplatesQuery } from 'qv-core/graphql/user/generated/queries'
import type { ChangeEventHandler } from 'react'
import { SelectField } from '../../dsc/input/SelectField'

interface GroupTemplateSelectProps {
  id?: string
  value?: string
  /** Label of the empty option. */
  defaultLabel?: string
  handlePicker: ChangeEventHandler<HTMLSelectElement>
}

export default function GroupTemplateSelect({ id, value = '', defaultLabel, handlePicker }: GroupTemplateSelectProps) {
  const { data } = usePaginatedGroupTemplatesQuery({
    variables: { searchQuery: '', limit: 30 },
    fetchPolicy: 'cache-and-network',
    nextFetchPolicy: 'cache-first',
  })
  return (
    <SelectField id={id} name="groupTemplateOptions" value={value} onChange={(_, event) => handlePicker(event)}>
      <option value="">{defaultLabel || 'Select Group Template (Optional)'}</option>
      {data?.paginatedGroupTemplates?.results?.map(({ _id, profile }) => (
        <option key={_id} value={_id}>
          {profile?.full_name}
        </option>
      ))}
    </SelectField>
  )
}
