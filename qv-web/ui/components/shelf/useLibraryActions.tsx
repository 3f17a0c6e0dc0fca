import { Role } from 'qv-core/graphql/generated/schemaTypes'
import { ModalType } from '../../dsc/overlay/modalTypes'
import { useModal } from '../../dsc/overlay/useModal'
import { useCardActions } from '../card/menu/useCardActions'
import { useAccessRequest } from '../social/useAccessRequest'
import { DeleteLibraryCard } from './DeleteLibraryCard'
import { asCard, type Book, type Chapter, type Shelf } from './libraryCards'
import { useFollowCard } from './useFollowCard'

/** The actions in the menu of a shelf, book or chapter. Set `pathAfterDeletion` if the user is on the card's own page. */
export function useLibraryActions(card: Shelf | Book | Chapter, pathAfterDeletion?: string) {
  const { edit, move, editTags, report } = useCardActions(asCard(card), {})
  const { newModal } = useModal({ mobile: ModalType.Center })
  const requestAccess = useAccessRequest(card)
  return {
    edit,
    move,
    editTags,
    report,
    ...useFollowCard(card),
    requestAdmin: () => requestAccess(Role.Admin),
    delete: () => newModal(({ close }) => <DeleteLibraryCard card={card} redirectTo={pathAfterDeletion} close={close} />),
  }
}
