import { filestackClient } from 'qv-core/services/files/filestackClient'
import { useState } from 'react'
import { useUploadReport } from '../upload/uploadsBelow'
import { type EditorWrapperProps, FullEditor, WaitForEditor } from './lazyEditor'
import { useUserMentionSearch } from './useMentionSuggestions'
import { youTube } from './YouTubeEmbed'

const embeds = [youTube]

async function uploadImage(file: File) {
  try {
    return (await filestackClient.upload(file)).url
  } catch (error) {
    console.error(error)
  }
}

/** The editor for posts and long texts, with pictures and videos. */
export function RichTextEditor({ editorKey, ...props }: EditorWrapperProps & { readOnly?: boolean }) {
  const { setSearchString, searchResults } = useUserMentionSearch()
  const [uploads, setUploads] = useState(0)
  useUploadReport(uploads > 0)
  return (
    <WaitForEditor {...props}>
      <FullEditor
        {...props}
        key={editorKey}
        id="richtext-editor"
        participants={searchResults}
        onMentionInput={setSearchString}
        noMobileMention
        autoFocus
        menuType="full"
        uploadImage={uploadImage}
        onImageUploadStart={() => setUploads((present) => present + 1)}
        onImageUploadStop={() => setUploads((present) => present - 1)}
        embeds={embeds}
      />
    </WaitForEditor>
  )
}
