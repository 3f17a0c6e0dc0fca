import type { MentionParticipant } from 'editor/editorTypes'
import { type EditorWrapperProps, MinimalEditor } from './lazyEditor'
import { useMentionSuggestions } from './useMentionSuggestions'

const FIELD = 'comment-field message-input-field w-input thread-textarea'

type MinimalMentionEditorProps = EditorWrapperProps & {
  /** People who can be mentioned; by default everybody. */
  mentionsUsers?: MentionParticipant[]
}

/** The editor for comments and messages. */
export function MinimalMentionEditor({ editorKey, mentionsUsers, className = FIELD, ...props }: MinimalMentionEditorProps) {
  const suggestions = useMentionSuggestions(mentionsUsers)
  return <MinimalEditor {...props} {...suggestions} key={editorKey} className={className} minimal autoFocus />
}
