import { useCurrentUser } from 'qv-core/client/currentUser'
import { useTranslation } from 'react-i18next'
import { DropdownMenu } from '../../dsc/menu/DropdownMenu'
import type { Book, Shelf } from './libraryCards'
import { buildResourceMenu } from './libraryMenu'
import { useCreateBook } from './useCreateBook'
import { useLibraryActions } from './useLibraryActions'

interface UpdateCardModalProps {
  cardToEdit: Shelf | Book
  createOn?: boolean
  followOn?: boolean
  /** Where to go after a deletion. Set it if the user is on the card's own page. */
  redirectTo?: string
}

/** The menu of a shelf or one of its books, with everything it opens. */
export function UpdateCardModal({ cardToEdit, createOn, followOn, redirectTo }: UpdateCardModalProps) {
  const { t } = useTranslation()
  const { currentUser } = useCurrentUser()
  const { edit, move, delete: deleteCard, follow, unfollow, requestAdmin } = useLibraryActions(cardToEdit, redirectTo)
  const createBook = useCreateBook(cardToEdit)
  const actions = {
    edit,
    move,
    delete: deleteCard,
    ...(createOn && { create: () => createBook() }),
    ...(followOn && { follow, unfollow, requestAdmin }),
  }
  const menuList = buildResourceMenu(cardToEdit, actions, t)
  return currentUser && menuList.length > 0 && <DropdownMenu menuList={menuList} inverted />
}
