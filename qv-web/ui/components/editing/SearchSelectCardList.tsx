import type { ComponentProps } from 'react'
import type { SearchSource } from '../../dsc/select/describeSearchSource'
import { SearchBoxCards } from '../../dsc/select/SearchBoxCards'
import { SelectOptionItem } from './SelectOptionItem'

interface SearchSelectListProps extends Omit<ComponentProps<typeof SearchBoxCards>, 'type'> {
  selected?: readonly (SearchSource & { name?: string | null })[]
  removeItem(record: SearchSource, filterUrl?: string): void
  color?: string
}

function ChosenAndSearch({ selected = [], removeItem, color, ...search }: SearchSelectListProps & { type: 'cards' | 'tags' }) {
  return (
    <>
      {selected.length > 0 && (
        <div className="chosen-records">
          {selected.map((record) => (
            <SelectOptionItem
              key={record._id}
              source={record}
              title={record.title ?? record.name}
              color={color}
              handleItem={() => removeItem(record, search.filterUrl)}
            />
          ))}
        </div>
      )}
      <SearchBoxCards {...search} fullWidth />
    </>
  )
}

export const SearchSelectCardList = (props: SearchSelectListProps) => <ChosenAndSearch {...props} type="cards" />

export const SearchSelectTagList = (props: SearchSelectListProps) => <ChosenAndSearch {...props} type="tags" />
