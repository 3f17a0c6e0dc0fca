import { type EditorWrapperProps, FullEditor } from './lazyEditor'
import { useMentionSuggestions } from './useMentionSuggestions'

/** The editor for texts without pictures and videos. */
export function MentionMarkdownEditor({ editorKey, ...props }: EditorWrapperProps) {
  const suggestions = useMentionSuggestions()
  return <FullEditor {...props} {...suggestions} key={editorKey} id="richtext-editor" noMobileMention autoFocus />
}
