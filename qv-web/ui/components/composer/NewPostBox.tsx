import { useCurrentUser } from 'qv-core/client/currentUser'
import { getSessionToken } from 'qv-core/client/sessionToken'
import { useNavigate } from 'react-router'
import { preloadEditor } from '../../dsc/markdown/lazyEditor'
import { LIGHTBOX } from '../../dsc/overlay/modalTypes'
import { useModal } from '../../dsc/overlay/useModal'
import { useAuthLink } from '../account/useAuthLink'
import { formDraftStorage, useRestoredDraft } from '../editing/storedFormDraft'
import { hidesAuthors } from './postChapter'
import { postDraftKey, postDraftStorage } from './postDraft'
import type { NewPostOptions } from './useNewPost'
import './NewPostBox.css'
import { PostboxPromptButton } from '../feed/PostboxPromptButton'
import { NewPostContainer } from './screens'

interface NewPostBoxProps extends Omit<NewPostOptions, 'closeModal' | 'draftForm'> {
  /** Replaces the chapter's own prompt. */
  prompt?: string | null
}

/** The box that opens the composer. Visitors are sent to the sign-up of the group first. */
export function NewPostBox({ prompt, ...options }: NewPostBoxProps) {
  const { currentUser } = useCurrentUser()
  const authLink = useAuthLink()
  const navigate = useNavigate()
  const { newModal } = useModal(LIGHTBOX)
  const { chapter } = options
  const text = prompt || chapter?.prompt

  function open(draftForm?: string) {
    // Check the token, as the current user may still be loading.
    if (getSessionToken() === null) return navigate(authLink('/signup', { groupId: chapter?.reference?.groupSource?._id }))
    newModal(({ close }) => <NewPostContainer {...options} draftForm={draftForm} prompt={text} closeModal={close} />)
  }
  const draftKey = postDraftKey(options)
  useRestoredDraft(
    draftKey,
    (userId) => formDraftStorage(userId, draftKey).read() ?? postDraftStorage(userId, draftKey).read(),
    (draft) => open('parts' in draft ? draft.type : undefined),
  )

  function preload() {
    if (!currentUser) return
    NewPostContainer.preload()
    preloadEditor()
  }

  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: this only preloads the composer
    <div className="new-post-box" onPointerEnter={preload} onFocus={preload}>
      <PostboxPromptButton defaultPromptText={text} isAnonymous={hidesAuthors(chapter)} onClick={() => open()} />
    </div>
  )
}
