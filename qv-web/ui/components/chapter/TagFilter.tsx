import { useTranslation } from 'react-i18next'
import { FilterIcon } from '../../dsc/icons'
import { TagChip } from '../../dsc/input/TagChip'
import { DropdownMenu } from '../../dsc/menu/DropdownMenu'

export interface Tag {
  _id: string
  label?: string | null
}

interface TagFilterProps {
  tags: readonly Tag[]
  activeTags: readonly Tag[]
  onChoose(tag: Tag): void
}

/** A menu of tags to filter a chapter's posts by. */
export function TagFilterMenu({ tags, activeTags, onChoose }: TagFilterProps) {
  const { t } = useTranslation()
  const others = tags.filter(({ _id }) => !activeTags.some((tag) => tag._id === _id))
  const title = t('common:imports.qvWeb.ui.components.chapter.TagFilterMenu.title', 'Filter by tags')
  return (
    <DropdownMenu
      buttonClass="filter-tag"
      ariaLabel={title}
      disableMobileMenu
      menuBlockOverride={
        <div className="tag-filter-menu">
          <h3>{title}</h3>
          {others.map((tag) => (
            <TagChip key={tag._id} tag={tag} handleClick={onChoose} />
          ))}
        </div>
      }
    >
      <FilterIcon />
    </DropdownMenu>
  )
}

/** The selected tags. A click removes one. */
export function TagFilterList({ activeTags, onChoose }: Omit<TagFilterProps, 'tags'>) {
  const { t } = useTranslation()
  if (activeTags.length === 0) return null
  return (
    <div className="tag-filter-list">
      {t('common:imports.qvWeb.ui.components.chapter.TagFilterList.filter_by', 'FILTER BY')}
      {activeTags.map((tag) => (
        <TagChip key={tag._id} tag={tag} handleClick={onChoose} activeFilter />
      ))}
    </div>
  )
}
