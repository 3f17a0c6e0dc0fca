import type { MentionParticipant } from 'editor/editorTypes'
import { type EditorWrapperProps, MinimalEditor } from './lazyEditor'
import { useMentionSuggestions } from './useMentionSuggestions'

const FIELD = 'comment-field message-input-field w-input thread-textarea'

type MinimalMentionEditorProps = EditorWrapperProps & {
  /** Whom a mention may name; without it everybody. */
  mentionsUsers?: MentionParticipant[]
}

/** The field for comments and messages. */
export function MinimalMentionEditor({ editorKey, mentionsUsers, className = FIELD, ...props }: MinimalMentionEditorProps) {
  const { setSearchString, searchResults } = useMentionSuggestions(mentionsUsers)
  return (
    <MinimalEditor
      {...props}
      key={editorKey}
      className={className}
      participants={searchResults}
      onMentionInput={setSearchString}
      minimal
      autoFocus
    />
  )
}
