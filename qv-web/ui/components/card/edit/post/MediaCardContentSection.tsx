import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { GrowingTextArea } from '../../../../dsc/input/GrowingTextArea'
import { MentionMarkdownEditor } from '../../../../dsc/markdown/MentionMarkdownEditor'
import { CARD_BLOG, CARD_TEXT, IMAGE_CARD_TYPES } from '../../cardTypes'
import { EditScreenSheet } from '../screen/EditScreenItem'
import { postText } from '../texts'
import { useCardEdit } from '../useCardEdit'
import { BlogEditorSection } from './BlogEditorSection'
import { CardMediaItemEditor } from './CardMediaItemEditor'
import { isTitled, isTitleShown } from './postSettings'

/** What a post says and shows. */
export function MediaCardContentSection() {
  const edit = useCardEdit()
  const { card, state, getFeatureConstraintsForField } = edit
  if (card.type === CARD_BLOG) return <BlogEditorSection />
  const hasMedia = card.type !== CARD_TEXT && state.type !== CARD_TEXT
  return (
    <EditScreenSheet>
      <div className="edit-post">
        {getFeatureConstraintsForField('body') && (
          <>
            {isTitled(edit) && isTitleShown(edit) && <PostTitleInput member="title" maxLength={500} placeholder="Edit Title..." />}
            <PostBodyInput />
          </>
        )}
        {hasMedia && (
          <>
            <CardMediaItemEditor />
            {!IMAGE_CARD_TYPES.includes(card.type ?? '') && getFeatureConstraintsForField('title') && <LinkTitleInput />}
          </>
        )}
      </div>
    </EditScreenSheet>
  )
}

interface PostTitleInputProps {
  member: 'title' | 'linkTitle'
  maxLength: number
  placeholder: string
}

export function PostTitleInput({ member, ...props }: PostTitleInputProps) {
  const { state, handleUpdateState } = useCardEdit()
  return (
    <GrowingTextArea
      {...props}
      name={member}
      className="edit-post-title"
      rows={1}
      aria-label={props.placeholder}
      value={state[member] ?? ''}
      onChange={({ target }) => handleUpdateState({ [member]: target.value })}
    />
  )
}

function LinkTitleInput() {
  const { t } = useTranslation()
  return <PostTitleInput member="linkTitle" maxLength={100} placeholder={`${postText('title')(t)}...`} />
}

function PostBodyInput() {
  const { t } = useTranslation()
  const { card, state, handleUpdateState } = useCardEdit()
  const [defaultValue] = useState(state.body ?? '')
  return (
    <MentionMarkdownEditor
      className={card.type === CARD_TEXT ? 'defaultexpanded' : 'default'}
      placeholder={`${postText('say_something')(t)}...`}
      defaultValue={defaultValue}
      onChange={(getMarkdown) => handleUpdateState({ body: getMarkdown() })}
    />
  )
}
