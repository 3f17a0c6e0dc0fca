import { AttachKind } from './attached/attachKinds'
import type { PostSettings } from './cardInput'
import { renderCreatePostForm } from './forms/renderCreatePostForm'
import { postDraftKey } from './postDraft'
import { type PostDestination, useSubmitPost } from './useSubmitPost'

interface CreatePostFormProps extends Omit<PostDestination, 'closeModal'> {
  type: string
  /** Chosen before the form was opened, such as posting anonymously. */
  settings?: PostSettings
  /** Called after a post, and when somebody leaves without one. */
  closeModalHandler(): void
}

/** Makes a card with the form of its kind alone, with no post around it. */
export default function CreatePostForm({ type, settings = {}, closeModalHandler, ...destination }: CreatePostFormProps) {
  const { chapter, distinctChannelDestination } = destination
  const { isSending, submitPost } = useSubmitPost({ ...destination, closeModal: closeModalHandler })
  return renderCreatePostForm(type, {
    draftKey: postDraftKey(destination),
    chapter,
    groupId: distinctChannelDestination?.groupId ?? chapter?.reference?.groupSource?._id,
    submit: (card) => submitPost({ body: '', settings, attachedContent: { type: AttachKind.ATTACH_FORM, data: { type, ...card } } }),
    isSending,
    close: closeModalHandler,
  })
}
