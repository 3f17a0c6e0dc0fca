import { FormDraft } from '../editing/FormDraft'
import { AttachKind } from './attached/attachKinds'
import type { PostSettings } from './cardInput'
import { renderCreatePostForm } from './forms/renderCreatePostForm'
import { postDraftKey } from './postDraft'
import { type PostDestination, useSubmitPost } from './useSubmitPost'

interface CreatePostFormProps extends Omit<PostDestination, 'closeModal'> {
  type: string
  /** Settings that were chosen before the form was opened, such as posting anonymously. */
  settings?: PostSettings
  /** Called after posting or cancelling. */
  closeModalHandler(): void
}

/** Creates a card with the form of its type, without the post composer around it. */
export default function CreatePostForm({ type, settings = {}, closeModalHandler, ...destination }: CreatePostFormProps) {
  const { chapter, distinctChannelDestination } = destination
  const { isSending, submitPost } = useSubmitPost({ ...destination, closeModal: closeModalHandler })
  return (
    <FormDraft type={type} draftKey={postDraftKey(destination)}>
      {renderCreatePostForm(type, {
        chapter,
        groupId: distinctChannelDestination?.groupId ?? chapter?.reference?.groupSource?._id,
        submit: (card) => submitPost({ body: '', settings, attachedContent: { type: AttachKind.ATTACH_FORM, data: { type, ...card } } }),
        isSending,
        close: closeModalHandler,
      })}
    </FormDraft>
  )
}
