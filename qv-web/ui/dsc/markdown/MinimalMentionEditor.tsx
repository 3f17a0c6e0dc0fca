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
  const suggestions = useMentionSuggestions(mentionsUsers)
  return <MinimalEditor {...props} {...suggestions} key={editorKey} className={className} minimal autoFocus />
}
