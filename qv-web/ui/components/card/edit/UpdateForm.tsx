import { NotBuiltYet } from '../../generic/NotBuiltYet'
import { getCardKind } from '../cardKinds'
import { MediaCardUpdateForm } from './post/MediaCardUpdateForm'
import { EditScreenHeader } from './screen/EditScreenHeader'
import { useCardEdit } from './useCardEdit'

/** The form that the card's kind has, or else that for posts. */
export function UpdateForm() {
  const { card, handleClose } = useCardEdit()
  const { editForm: Form = MediaCardUpdateForm } = getCardKind(card)
  if (typeof Form !== 'string') return <Form />
  return (
    <>
      <EditScreenHeader handleClose={handleClose} />
      <NotBuiltYet title={Form} />
    </>
  )
}
