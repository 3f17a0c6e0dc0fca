import { filestackClient } from 'qv-core/services/files/filestackClient'
import { openBrowser } from 'qv-core/services/phoneShell'
import { use, useState } from 'react'
import { useNavigate } from 'react-router'
import { linkTarget } from '../link/linkTarget'
import { ToastContext } from '../toast/ToastProvider'
import { useUploadReport } from '../upload/uploadsBelow'
import { type EditorWrapperProps, FullEditor } from './lazyEditor'
import { MarkdownTag } from './MarkdownText'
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

/** The editor for articles, with pictures and videos, and what their readers see. */
export function RichTextEditor({ editorKey, ...props }: EditorWrapperProps & { readOnly?: boolean }) {
  const { setSearchString, searchResults } = useUserMentionSearch()
  const [uploads, setUploads] = useState(0)
  useUploadReport(uploads > 0)
  const navigate = useNavigate()
  const { showToast } = use(ToastContext)

  /** Readers stay in their window where a link leads to a page of ours. */
  function followLink(address: string, { ctrlKey, metaKey, shiftKey }: MouseEvent) {
    const isHere = address.startsWith(`${location.origin}/`)
    const target = linkTarget(isHere ? address.slice(location.origin.length) : address)
    if (!target) return
    if ('route' in target && !ctrlKey && !metaKey && !shiftKey) navigate(target.route)
    else openBrowser({ url: 'route' in target ? target.route : target.href, windowName: '_blank' })
  }
  return (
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
      onShowToast={(message) => showToast(message, null, 4000)}
      {...(props.readOnly && { onClickLink: followLink, drawTag: (tag) => <MarkdownTag tag={tag} /> })}
    />
  )
}
