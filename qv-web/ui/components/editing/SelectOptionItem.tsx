import { useTranslation } from 'react-i18next'
import { CloseIcon } from '../../dsc/icons'
import { Avatar } from '../../dsc/image/Avatar'
import '../../dsc/input/RadioTags.css'
import { chipColors } from '../../dsc/select/chipColors'
import { describeSearchSource, type SearchSource } from '../../dsc/select/describeSearchSource'
import './SelectOptionItem.css'

interface SelectOptionItemProps<Source> {
  source: Source
  /** The title to show if `source` isn't a group, person, card or tag. */
  title?: string | null
  color?: string
  handleItem(source: Source): void
}

/** A selected record; a click removes it. */
export function SelectOptionItem<Source extends SearchSource & { color?: string | null }>(props: SelectOptionItemProps<Source>) {
  const { source, title, color, handleItem } = props
  const { t } = useTranslation()
  const view = describeSearchSource(source, title ?? '')
  return (
    <button
      type="button"
      className="select-option-item selected chosen-record"
      style={chipColors(source.color || color)}
      aria-label={t('common:imports.qvWeb.ui.dsc.select.EditScreenTagSelect.remove', { defaultValue: 'Remove {{text}}', text: view.title })}
      onClick={() => handleItem(source)}
    >
      {'picture' in view && <Avatar name={view.title} picture={view.picture} size={24} isPerson={source.__typename === 'User'} />}
      <span>
        {view.title} {view.subLine && <small>{view.subLine}</small>}
      </span>
      <CloseIcon size={14} />
    </button>
  )
}
