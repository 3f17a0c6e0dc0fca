import { useCurrentUser } from 'qv-core/client/currentUser'
import { getShareUrl } from 'qv-core/config/brandedConfig'
import { useTranslation } from 'react-i18next'
import { DropdownMenu } from '../../dsc/menu/DropdownMenu'
import { useShareHelper } from '../generic/useShareHelper'
import { type Book, type Chapter, constructUrl, type Shelf, sortByRank } from '../shelf/libraryCards'
import { buildResourceMenu } from '../shelf/libraryMenu'
import { useLibraryActions } from '../shelf/useLibraryActions'
import { useQuickLinkItem } from '../social/useQuickLinkItem'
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
  const getQuickLinkItem = useQuickLinkItem()

  const share = () => handleShareLink(getShareUrl(chapter.reference?.href ?? path), '', '', 'Chapter link copied to clipboard.')
  const archive = { id: 'archive', iconKey: 'Archive', title: t('common:archived_posts', 'Archived posts'), to: `${path}?${ARCHIVED}` }
  const menu = [
    ...buildResourceMenu(chapter, currentUser ? { ...actions, share } : { share }, t),
    ...getQuickLinkItem({ ...chapter, __typename: 'ContentCard' }),
  ]
  return <DropdownMenu menuList={chapter.loggedInUserCanEdit ? [...menu, archive] : menu} />
}
