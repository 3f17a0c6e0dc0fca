import { useCurrentUser } from 'qv-core/client/currentUser'
import { getSessionToken } from 'qv-core/client/sessionToken'
import { useEffect, useEffectEvent, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { useNavigate } from 'react-router'
import { IconButton } from '../../dsc/button/IconButton'
import { prepareEditor } from '../../dsc/markdown/lazyEditor'
import { Lightbox } from '../../dsc/overlay/Lightbox'
import { useWayBack } from '../account/useWayBack'
import { CardTypeIcon } from '../card/CardTypeIcon'
import { CARD_DOCUMENT, CARD_IMAGE, CARD_LINK } from '../card/cardTypes'
import { unsentForm } from './forms/unsentForm'
import { hidesAuthors } from './postChapter'
import { getPostTypes, getTypeLabel } from './postTypes'
import { unsentPost } from './unsentPost'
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
  const [composer, setComposer] = useState<{ isOpen: boolean; initialType?: string }>({ isOpen: false })
  const { chapter } = options
  const text = prompt || chapter?.prompt

  function open(initialType?: string) {
    // Whoever is logged in may press before his name is known.
    if (getSessionToken() !== null) setComposer({ isOpen: true, initialType })
    else navigate(wayTo('/signup', { groupId: chapter?.reference?.groupSource?._id }))
  }
  useUnsentPost(options, open)
  const close = () => setComposer((present) => ({ ...present, isOpen: false }))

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
      <Lightbox isMounted={composer.isOpen && Boolean(currentUser)} close={close}>
        {(close) => <NewPostContainer {...options} initialType={composer.initialType} prompt={text} closeModal={close} />}
      </Lightbox>
    </div>
  )
}

/** The posts that were found again on this page: one may be begun in several boxes. */
const found = new Set<string>()

/** A post that was begun before the page was loaded, or before the login has ended, is there again. */
function useUnsentPost(place: Parameters<typeof unsentPost>[1], show: (formType?: string) => void) {
  const { currentUser } = useCurrentUser()
  const userId = currentUser?._id
  const look = useEffectEvent(() => {
    if (!userId) return
    const form = place.chapter ? unsentForm(userId, place).read() : undefined
    const begun = JSON.stringify(form ?? unsentPost(userId, place).read())
    if (!begun || found.has(begun)) return
    found.add(begun)
    show(form?.type)
  })
  // biome-ignore lint/correctness/useExhaustiveDependencies: once it is known who is here
  useEffect(() => look(), [userId])
}
