import { decode } from 'qv-core/config/addresses'
import { openBrowser } from 'qv-core/services/phoneShell'
import { scrollMotion } from 'qv-core/utilities/reducesMotion'
import { use } from 'react'
import { useLocation, useNavigate } from 'react-router'
import { linkTarget } from '../link/linkTarget'
import { ClosingContext } from '../overlay/useClosing'
import { type EditorWrapperProps, FullEditor } from './lazyEditor'
import { MarkdownTag } from './MarkdownText'
import { useUserMentionSearch } from './useMentionSuggestions'
import { youTube } from './YouTubeEmbed'

const embeds = [youTube]

/** Selects the heading that an address ends in. */
const headingAt = (hash: string) => hash && `#${CSS.escape(decode(hash.slice(1)))}`

/** The editor for articles, with pictures and videos, and what their readers see. */
export function RichTextEditor({ editorKey, ...props }: EditorWrapperProps & { readOnly?: boolean }) {
  const suggestions = useUserMentionSearch(!props.readOnly)
  const { uploads } = use(ClosingContext)
  const navigate = useNavigate()
  const { hash } = useLocation()

  async function uploadImage(file: File) {
    const address = await uploads.during(async (send) => (await send([file]))[0].url)
    // When it was called off, the editor goes too, and waits for no answer.
    return address ?? new Promise<undefined>(() => {})
  }

  /** Readers stay in their window where a link leads to a page of ours. */
  function followLink(address: string, { ctrlKey, metaKey, shiftKey }: MouseEvent) {
    const isHere = address.startsWith(`${location.origin}/`)
    const target = linkTarget(isHere ? address.slice(location.origin.length) : address, true)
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
        onClickHashtag: (href) => document.querySelector(headingAt(href))?.scrollIntoView({ behavior: scrollMotion() }),
        scrollTo: headingAt(hash),
        drawTag: (tag) => <MarkdownTag tag={tag} />,
      })}
    />
  )
}
