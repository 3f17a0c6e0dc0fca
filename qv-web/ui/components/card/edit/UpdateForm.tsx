import { getCardKind } from '../cardKinds'
import { MediaCardUpdateForm } from './post/MediaCardUpdateForm'
import { useCardEdit } from './useCardEdit'

/** The form that the card's kind has, or else that for posts. */
export function UpdateForm() {
  const { editForm: Form = MediaCardUpdateForm } = getCardKind(useCardEdit().card)
  return <Form />
}
