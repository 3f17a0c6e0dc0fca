import { useCurrentUser } from 'qv-core/client/currentUser'
import { useTranslation } from 'react-i18next'
import { Button } from '../../../dsc/button/Button'
import { getDefaultCoverImage } from '../../../dsc/image/defaultImages'
import { CARD_BLOG } from '../../card/cardTypes'
import type { CardEditState } from '../../card/edit/cardEditState'
import { BlogEditorSection } from '../../card/edit/post/BlogEditorSection'
import '../../card/edit/post/MediaCardUpdateForm.css'
import { useDraftState } from '../../editing/FormDraft'
import { CardValuesProvider, getCardValues } from '../../editing/useCardValues'
import type { NewPostFormProps } from './newPostFormProps'

/** Creates an article with a cover and a text. */
export default function CreateBlogForm({ submit, isSending, ...written }: NewPostFormProps) {
  const { t } = useTranslation()
  const { currentUser } = useCurrentUser()
  const [state, setState] = useDraftState<CardEditState>('card', {
    title: written.title,
    body: written.body,
    author: currentUser as CardEditState['author'],
    mediaThumb: getDefaultCoverImage('time'),
  })
  const { title, body, mediaThumb, author } = state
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
