import { getCardKind } from '../cardKinds'
import { MediaCardUpdateForm } from './post/MediaCardUpdateForm'
import { useCardEdit } from './useCardEdit'

/** The edit form of the card's type, or the one for posts. */
export function UpdateForm() {
  const { editForm: Form = MediaCardUpdateForm } = getCardKind(useCardEdit().card)
  return <Form />
}
