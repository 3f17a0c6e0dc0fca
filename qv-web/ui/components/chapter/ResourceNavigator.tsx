import { useTranslation } from 'react-i18next'
import { ListIcon } from '../../dsc/icons'
import { DropdownMenu } from '../../dsc/menu/DropdownMenu'
import type { ContentCard } from '../card/contentCard'
import type { Chapter } from '../shelf/libraryCards'
import { buildResourceMenu } from '../shelf/libraryMenu'
import { useLibraryActions } from '../shelf/useLibraryActions'

interface ResourceNavigatorProps {
  card: ContentCard
  resources: readonly Chapter[]
  current: Chapter
  onChoose(url: string | null | undefined): void
}

/** The title and menu of an open chapter of a post, with links to its other chapters. */
export function ResourceNavigator({ card, resources, current, onChoose }: ResourceNavigatorProps) {
  const { t } = useTranslation()
  const { edit, move, delete: deleteResource, report } = useLibraryActions(current)
  const others = resources.filter(({ _id }) => _id !== current._id)
  return (
    <header className="resource-navigator">
      <h2>{current.title}</h2>
      {others.length > 0 && (
        <DropdownMenu
          buttonClass="button button-quiet button-normal icon-button"
          ariaLabel={t('common:imports.qvWeb.ui.components.chapter.ResourceNavigator.others', 'Other resources')}
          noIcons
          menuList={others.map(({ _id, title, url }) => ({ id: _id, title: title ?? '', onClick: () => onChoose(url) }))}
        >
          <ListIcon />
        </DropdownMenu>
      )}
      {card.loggedInUserCanEdit && (
        <DropdownMenu menuList={buildResourceMenu(current, { edit, move, delete: deleteResource, report }, t)} />
      )}
    </header>
  )
}
