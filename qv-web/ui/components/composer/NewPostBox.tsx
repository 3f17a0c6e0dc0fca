import { useCurrentUser } from 'qv-core/client/currentUser'
import { getSessionToken } from 'qv-core/client/sessionToken'
import { useTranslation } from 'react-i18next'
import { useNavigate } from 'react-router'
import { IconButton } from '../../dsc/button/IconButton'
import { prepareEditor } from '../../dsc/markdown/lazyEditor'
import { LIGHTBOX } from '../../dsc/overlay/modalTypes'
import { useModal } from '../../dsc/overlay/useModal'
import { useWayBack } from '../account/useWayBack'
import { CardTypeIcon } from '../card/CardTypeIcon'
import { CARD_DOCUMENT, CARD_IMAGE, CARD_LINK } from '../card/cardTypes'
import { unsentForm, useFoundAgain } from '../editing/unsentForm'
import { hidesAuthors } from './postChapter'
import { getPostTypes, getTypeLabel } from './postTypes'
import { placeOfPost, unsentPost } from './unsentPost'
import type { NewPostOptions } from './useNewPost'
import './NewPostBox.css'
import { PostboxPromptButton } from '../feed/PostboxPromptButton'
import { NewPostContainer } from './screens'

/** What people share most stands beside the prompt. */
const QUICK_TYPES: readonly string[] = [CARD_IMAGE, CARD_LINK, CARD_DOCUMENT]

interface NewPostBoxProps extends Omit<NewPostOptions, 'closeModal' | 'initialType'> {
  /** In place of the chapter's own. */
  prompt?: string | null
}

/** Where somebody begins a post. A visitor signs up first, for the group in which he wants to write. */
export function NewPostBox({ prompt, ...options }: NewPostBoxProps) {
  const { t } = useTranslation()
  const { currentUser } = useCurrentUser()
  const wayTo = useWayBack()
  const navigate = useNavigate()
  const { newModal } = useModal(LIGHTBOX)
  const { chapter } = options
  const text = prompt || chapter?.prompt

  function open(initialType?: string) {
    // Whoever is logged in may press before his name is known.
    if (getSessionToken() === null) return navigate(wayTo('/signup', { groupId: chapter?.reference?.groupSource?._id }))
    newModal(({ close }) => <NewPostContainer {...options} initialType={initialType} prompt={text} closeModal={close} />)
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
      {getPostTypes(currentUser, chapter?.library_settings?.postTypes)
        .filter((type) => QUICK_TYPES.includes(type))
        .map((type) => (
          <IconButton key={type} label={getTypeLabel(type, t)} onClick={() => open(type)}>
            <CardTypeIcon type={type} size={20} />
          </IconButton>
        ))}
    </div>
  )
}
