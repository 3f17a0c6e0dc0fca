import { useCurrentUser } from 'qv-core/client/currentUser'
import { getSessionToken } from 'qv-core/client/sessionToken'
import { useNavigate } from 'react-router'
import { prepareEditor } from '../../dsc/markdown/lazyEditor'
import { LIGHTBOX } from '../../dsc/overlay/modalTypes'
import { useModal } from '../../dsc/overlay/useModal'
import { useWayBack } from '../account/useWayBack'
import { unsentForm, useFoundAgain } from '../editing/unsentForm'
import { hidesAuthors } from './postChapter'
import { placeOfPost, unsentPost } from './unsentPost'
import type { NewPostOptions } from './useNewPost'
import './NewPostBox.css'
import { PostboxPromptButton } from '../feed/PostboxPromptButton'
import { NewPostContainer } from './screens'

interface NewPostBoxProps extends Omit<NewPostOptions, 'closeModal' | 'begunForm'> {
  /** In place of the chapter's own. */
  prompt?: string | null
}

/** Where somebody begins a post. A visitor signs up first, for the group in which he wants to write. */
export function NewPostBox({ prompt, ...options }: NewPostBoxProps) {
  const { currentUser } = useCurrentUser()
  const wayTo = useWayBack()
  const navigate = useNavigate()
  const { newModal } = useModal(LIGHTBOX)
  const { chapter } = options
  const text = prompt || chapter?.prompt

  function open(begunForm?: string) {
    // Whoever is logged in may press before his name is known.
    if (getSessionToken() === null) return navigate(wayTo('/signup', { groupId: chapter?.reference?.groupSource?._id }))
    newModal(({ close }) => <NewPostContainer {...options} begunForm={begunForm} prompt={text} closeModal={close} />)
  }
  const place = placeOfPost(options)
  useFoundAgain(
    place,
    (userId) => unsentForm(userId, place).read() ?? unsentPost(userId, place).read(),
    (begun) => open('parts' in begun ? begun.type : undefined),
  )

  function prepare() {
    if (!currentUser) return
    NewPostContainer.prepare()
    prepareEditor()
  }

  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: nothing is done here yet
    <div className="new-post-box" onPointerEnter={prepare} onFocus={prepare}>
      <PostboxPromptButton defaultPromptText={text} isAnonymous={hidesAuthors(chapter)} onClick={() => open()} />
    </div>
  )
}
