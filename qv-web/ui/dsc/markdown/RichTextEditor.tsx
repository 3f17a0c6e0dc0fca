import { decode } from 'qv-core/config/urls'
import { openBrowser } from 'qv-core/services/phoneShell'
import { scrollBehavior } from 'qv-core/utilities/prefersReducedMotion'
import { use } from 'react'
import { useLocation, useNavigate } from 'react-router'
import { linkTarget } from '../link/linkTarget'
import { CloseGuardContext } from '../overlay/useCloseGuard'
import { type EditorWrapperProps, FullEditor } from './lazyEditor'
import { MarkdownTag } from './MarkdownText'
import { useUserMentionSearch } from './useMentionSuggestions'
import { youTube } from './YouTubeEmbed'

const embeds = [youTube]

/** A selector for the heading in the URL's hash. */
const headingAt = (hash: string) => hash && `#${CSS.escape(decode(hash.slice(1)))}`

/** The editor for articles with pictures and videos. With `readOnly` it displays them. */
export function RichTextEditor({ editorKey, ...props }: EditorWrapperProps & { readOnly?: boolean }) {
  const suggestions = useUserMentionSearch(!props.readOnly)
  const { uploads } = use(CloseGuardContext)
  const navigate = useNavigate()
  const { hash } = useLocation()

  async function uploadImage(file: File) {
    const url = await uploads.run(async (send) => (await send([file]))[0].url)
    // Without a URL, the upload was cancelled because the editor is closing. Never resolve, so that nothing is inserted.
    return url ?? new Promise<undefined>(() => {})
  }

  /** Links to our own pages open in the same window. */
  function followLink(url: string, { ctrlKey, metaKey, shiftKey }: MouseEvent) {
    const isSameSite = url.startsWith(`${location.origin}/`)
    const target = linkTarget(isSameSite ? url.slice(location.origin.length) : url, true)
    if (!target) return
    if ('route' in target && !ctrlKey && !metaKey && !shiftKey) navigate(target.route)
    else openBrowser({ url: 'route' in target ? target.route : target.href, windowName: '_blank' })
  }
  return (
    <FullEditor
      {...props}
      {...suggestions}
      key={editorKey}
      id="richtext-editor"
      noMobileMention
      autoFocus
      menuType="full"
      uploadImage={uploadImage}
      embeds={embeds}
      {...(props.readOnly && {
        onClickLink: followLink,
        onClickHashtag: (href) => document.querySelector(headingAt(href))?.scrollIntoView({ behavior: scrollBehavior() }),
        scrollTo: headingAt(hash),
        renderTag: (tag) => <MarkdownTag tag={tag} />,
      })}
    />
  )
}
