import { useCurrentUser } from 'qv-core/client/currentUser'
import { useEffect, useEffectEvent, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { useLocation } from 'react-router'
import { LoaderBar } from '../../dsc/feedback/LoaderBar'
import { LoadingIndicator } from '../../dsc/feedback/LoadingIndicator'
import { useConfirmBeforeClosing } from '../../dsc/overlay/useCloseGuard'
import { getCardKind } from '../card/cardKinds'
import { CARD_BLOG } from '../card/cardTypes'
import { ComposerFrame } from './ComposerFrame'
import CreatePostForm from './CreatePostForm'
import './NewPostContainer.css'
import { NewPostFields } from './NewPostFields'
import { NewPostPanel } from './NewPostPanel'
import { PostButton } from './PostButton'
import { getSingleFormType } from './postTypes'
import { type NewPostOptions, NewPostProvider, useNewPostValue } from './useNewPost'

interface NewPostContainerProps extends NewPostOptions {
  /** The placeholder of the text field. */
  prompt?: string | null
}

/** The post composer. It is shown in a modal, which `closeModal` closes. */
export default function NewPostContainer(props: NewPostContainerProps) {
  const { currentUser } = useCurrentUser()
  // The current user may still be loading.
  if (!currentUser) return <LoadingIndicator />
  const type = getSingleFormType(props.chapter?.library_settings?.postTypes)
  // Full-screen forms bring their own frame.
  const isWholeForm = type !== undefined && getCardKind({ type }).createForm?.isFullScreen
  return isWholeForm ? <CreatePostForm {...props} type={type} closeModalHandler={props.closeModal} /> : <Composer {...props} />
}

function Composer({ prompt, ...options }: NewPostContainerProps) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.content.newPost.newPostContainer' })
  const { t: translate } = useTranslation()
  const post = useNewPostValue(options)
  const { panel } = post.state
  const leave = useConfirmBeforeClosing(
    post.isStarted ? t('confirm_close', 'Are you sure you want to cancel without posting?') : undefined,
    post.deleteDraft,
  )
  // The form or confirmation of a new card may lead to another page, which the composer would cover. The draft is kept.
  const { pathname } = useLocation()
  const [openedOn] = useState(pathname)
  const closeComposer = useEffectEvent(options.closeModal)
  useEffect(() => {
    if (pathname !== openedOn) closeComposer()
  }, [pathname, openedOn])
  const chapterTitle = !post.isInOwnFeed && options.chapter?.title
  return (
    <NewPostProvider value={post}>
      <ComposerFrame
        title={panel === CARD_BLOG ? t('create_blog', 'Create Blog') : t('create_post', 'Create Post')}
        subtitle={chapterTitle && `${translate('common:global.verbs.posting_into', 'Posting in')} ${chapterTitle}`}
        action={!panel && <PostButton className="mobile-only" />}
        close={leave ?? options.closeModal}
      >
        <LoaderBar isLoading={post.isBusy} />
        {panel ? <NewPostPanel panel={panel} /> : <NewPostFields prompt={prompt || t('share_something', 'Share Something')} />}
      </ComposerFrame>
    </NewPostProvider>
  )
}
