import type { MentionParticipant } from 'editor/editorTypes'
import { type EditorWrapperProps, MinimalEditor } from './lazyEditor'
import { useMentionSuggestions } from './useMentionSuggestions'

const FIELD = 'comment-field message-input-field w-input thread-textarea'

type MinimalMentionEditorProps = EditorWrapperProps & {
  /** People who can be mentioned; by default everybody. */
  mentionsUsers?: MentionParticipant[]
  /** Called with the text after an "@". The caller can add matching people to `mentionsUsers`. */
  onMentionSearch?(name: string): void
}

/** The editor for comments and messages. */
export function MinimalMentionEditor(props: MinimalMentionEditorProps) {
  const { editorKey, mentionsUsers, onMentionSearch, className = FIELD, ...editor } = props
  const suggestions = useMentionSuggestions(mentionsUsers, onMentionSearch)
  return <MinimalEditor {...editor} {...suggestions} key={editorKey} className={className} minimal autoFocus />
}
