import { useState } from 'react'
import { RichTextEditor } from '../../../../dsc/markdown/RichTextEditor'
import { EditScreenSheet } from '../../../editing/EditScreenItem'
import { useCardValues } from '../../../editing/useCardValues'
import { AuthorInput } from './AuthorInput'
import { CoverInput } from './CoverInput'
import { PostTitleInput } from './MediaCardContentSection'

/** Edits an article: its cover, title and text. */
export function BlogEditorSection() {
  const { state, handleUpdateState } = useCardValues()
  const [defaultValue] = useState(state.body ?? '')
  return (
    <EditScreenSheet>
      <BlogHeaderEditor />
      <RichTextEditor
        className="full-editor-blog"
        placeholder="Starting writing!"
        defaultValue={defaultValue}
        onChange={(getMarkdown) => handleUpdateState({ body: getMarkdown() })}
      />
    </EditScreenSheet>
  )
}

function BlogHeaderEditor() {
  return (
    <CoverInput>
      <PostTitleInput placeholder="Enter title" />
      <AuthorInput />
    </CoverInput>
  )
}
