import { type EditorWrapperProps, FullEditor } from './lazyEditor'
import { useMentionSuggestions } from './useMentionSuggestions'

/** The editor for texts without pictures and videos. */
export function MentionMarkdownEditor({ editorKey, ...props }: EditorWrapperProps) {
  const { setSearchString, searchResults } = useMentionSuggestions()
  return (
    <FullEditor
      {...props}
      key={editorKey}
      id="richtext-editor"
      participants={searchResults}
      onMentionInput={setSearchString}
      noMobileMention
      autoFocus
    />
  )
}
