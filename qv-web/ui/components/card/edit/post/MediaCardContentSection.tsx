import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { GrowingTextArea } from '../../../../dsc/input/GrowingTextArea'
import { MentionMarkdownEditor } from '../../../../dsc/markdown/MentionMarkdownEditor'
import { EditScreenSheet } from '../../../editing/EditScreenItem'
import { useCardValues } from '../../../editing/useCardValues'
import { CARD_BLOG, CARD_TEXT } from '../../cardTypes'
import { postText } from '../texts'
import { BlogEditorSection } from './BlogEditorSection'
import { CardMediaItemEditor } from './CardMediaItemEditor'
import { isTitleShown } from './postSettings'

/** Edits the text and media of a post. */
export function MediaCardContentSection() {
  const values = useCardValues()
  const { type, state, getFeatureConstraintsForField } = values
  if (type === CARD_BLOG) return <BlogEditorSection />
  return (
    <EditScreenSheet>
      <div className="edit-post">
        {getFeatureConstraintsForField('body') && (
          <>
            {isTitleShown(values) && <PostTitleInput placeholder="Edit Title..." />}
            <PostBodyInput />
          </>
        )}
        {type !== CARD_TEXT && state.type !== CARD_TEXT && <CardMediaItemEditor />}
      </div>
    </EditScreenSheet>
  )
}

export function PostTitleInput({ placeholder }: { placeholder: string }) {
  const { state, handleUpdateState } = useCardValues()
  return (
    <GrowingTextArea
      name="title"
      className="edit-post-title"
      rows={1}
      maxLength={500}
      placeholder={placeholder}
      aria-label={placeholder}
      value={state.title ?? ''}
      onChange={({ target }) => handleUpdateState({ title: target.value })}
    />
  )
}

export function PostBodyInput() {
  const { t } = useTranslation()
  const { type, state, handleUpdateState } = useCardValues()
  const [defaultValue] = useState(state.body ?? '')
  return (
    <MentionMarkdownEditor
      className={type === CARD_TEXT ? 'defaultexpanded' : 'default'}
      placeholder={`${postText('say_something')(t)}...`}
      defaultValue={defaultValue}
      onChange={(getMarkdown) => handleUpdateState({ body: getMarkdown() })}
    />
  )
}
