import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { Button } from '../../dsc/button/Button'
import { getDefaultCoverImage } from '../../dsc/image/defaultImages'
import { CARD_BLOG } from '../card/cardTypes'
import type { CardEditState } from '../card/edit/cardEditState'
import { BlogEditorSection } from '../card/edit/post/BlogEditorSection'
import '../card/edit/post/MediaCardUpdateForm.css'
import { CardEditProvider } from '../card/edit/useCardEdit'
import { AttachKind } from './attachKinds'
import { getDraftEdit } from './draftEdit'
import { useNewPost } from './useNewPost'

/** An article with a cover and a text of any length. */
export default function CreateBlogForm() {
  const { t } = useTranslation()
  const { submitForm, isSending } = useNewPost()
  const [state, setState] = useState<CardEditState>({ mediaThumb: getDefaultCoverImage('time') })
  const { title, body, mediaThumb } = state
  const change = (changes: CardEditState) => setState((present) => ({ ...present, ...changes }))
  const post = () => submitForm({ type: AttachKind.ATTACH_BLOG, data: { title, body, mediaThumb } })
  return (
    <CardEditProvider value={getDraftEdit({ type: CARD_BLOG, offered: [], state, change })}>
      <BlogEditorSection />
      <Button className="create-form-submit" disabled={!title?.trim() || !body?.trim()} loading={isSending} onClick={post}>
        {t('common:imports.qvWeb.ui.components.content.newPost.newPostContainer.post', 'Post')}
      </Button>
    </CardEditProvider>
  )
}
