import { useCurrentUser } from 'qv-core/client/currentUser'
import { getShareUrl } from 'qv-core/config/brandedConfig'
import { useTranslation } from 'react-i18next'
import { DropdownMenu } from '../../dsc/menu/DropdownMenu'
import { useShareHelper } from '../generic/useShareHelper'
import { useQuickLinks } from '../navigation/quickLinks/useQuickLinks'
import { type Book, type Chapter, constructUrl, type Shelf, sortByRank } from '../shelf/libraryCards'
import { buildResourceMenu } from '../shelf/libraryMenu'
import { useLibraryActions } from '../shelf/useLibraryActions'
import { getPathAfterDeletion } from './pathAfterDeletion'

/** The URL parameter that shows archived posts. */
export const ARCHIVED = 'archived'

export function ChapterMenu({ shelf, book, chapter }: { shelf: Shelf; book: Book; chapter: Chapter }) {
  const { t } = useTranslation()
  const { currentUser } = useCurrentUser()
  const path = constructUrl(shelf.url, book.url, chapter.url)
  const pathAfterDeletion = getPathAfterDeletion(sortByRank(book.children), chapter) ?? constructUrl(shelf.url, book.url)
  const actions = useLibraryActions(chapter, pathAfterDeletion)
  const { handleShareLink } = useShareHelper()
  const { getLinks, addResult, removeQuickLink } = useQuickLinks()

  const index = getLinks().quickLinks?.findIndex((link) => link?.url === chapter.url) ?? -1
  const quickLink =
    index >= 0
      ? { removeQuickLink: () => removeQuickLink(index) }
      : { addQuickLink: () => addResult({ ...chapter, __typename: 'ContentCard' }) }
  const share = () => handleShareLink(getShareUrl(chapter.reference?.href ?? path), '', '', 'Chapter link copied to clipboard.')
  const availableActions = currentUser ? { ...actions, ...quickLink, share } : { share }
  const archive = { id: 'archive', iconKey: 'Archive', title: t('common:archived_posts', 'Archived posts'), to: `${path}?${ARCHIVED}` }
  const menu = buildResourceMenu(chapter, availableActions, t)
  return <DropdownMenu menuList={chapter.loggedInUserCanEdit ? [...menu, archive] : menu} />
}
