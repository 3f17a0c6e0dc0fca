import { useCurrentUser } from 'qv-core/client/currentUser'
import { changesSince } from 'qv-core/rules/merge/mergeRecords'
import { useTranslation } from 'react-i18next'
import { Button } from '../../../dsc/button/Button'
import { getDefaultCoverImage } from '../../../dsc/image/defaultImages'
import { CARD_BLOG } from '../../card/cardTypes'
import type { CardEditState } from '../../card/edit/cardEditState'
import { BlogEditorSection } from '../../card/edit/post/BlogEditorSection'
import '../../card/edit/post/MediaCardUpdateForm.css'
import { useDraftState } from '../../editing/FormDraft'
import { CardValuesProvider, getCardValues } from '../../editing/useCardValues'
import { isPostAnonymous } from '../postChapter'
import { useNewPost } from '../useNewPost'
import type { NewPostFormProps } from './newPostFormProps'

/** Creates an article with a cover. Edits the title and text of the post, so both are kept when the user goes back to the composer. */
export default function CreateBlogForm({ submit, isSending }: NewPostFormProps) {
  const { t } = useTranslation()
  const { currentUser } = useCurrentUser()
  const { chapter, state: post, changeText } = useNewPost()
  const [cover, setCover] = useDraftState<CardEditState>('cover', {
    author: currentUser as CardEditState['author'],
    mediaThumb: getDefaultCoverImage('time'),
  })
  const { title, body, settings } = post
  const { mediaThumb, author } = cover
  const displaySocialHeaders = !isPostAnonymous(chapter, settings.displaySocialHeaders)
  const state = { ...cover, title, body, displaySocialHeaders }
  function setState(change: (current: CardEditState) => CardEditState) {
    // Only apply what changed: the text may be newer than `state` when an upload ends.
    const { title, body, ...changes } = changesSince(state, change(state))
    changeText({ title, body })
    setCover((current) => ({ ...current, ...changes }))
  }
  return (
    <CardValuesProvider value={getCardValues({ type: CARD_BLOG, state, setState })}>
      <BlogEditorSection />
      <Button
        className="create-form-submit"
        disabled={!title?.trim() || !body?.trim()}
        loading={isSending}
        onClick={() => submit({ title, body, mediaThumb, authorID: author?._id })}
      >
        {t('common:imports.qvWeb.ui.components.content.newPost.newPostContainer.post', 'Post')}
      </Button>
    </CardValuesProvider>
  )
}
