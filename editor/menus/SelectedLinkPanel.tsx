import type { EditorView } from 'prosemirror-view'
import type { Dictionary } from '../dictionary'
import { mentionedId } from '../document/parsing/url'
import { selectedLink } from '../document/queries'
import type { ShowToast } from '../editorTypes'
import { LinkEditPanel, type LinkTarget } from './LinkEditPanel'
import type { LinkSuggestion } from './LinkResults'
import { resolveCreatedLink, temporaryUrl } from './resolveCreatedLink'

export type LinkOptions = {
  onCreateLink?: (title: string) => Promise<string>
  onSearchLink?: (query: string) => Promise<LinkSuggestion[]>
  onShowToast?: ShowToast
}

type SelectedLinkPanelProps = LinkOptions & { view: EditorView; dictionary: Dictionary; onlyNew?: boolean }

/** Shows the URL of the selected link for editing. */
export function SelectedLinkPanel({ view, dictionary, onlyNew, onCreateLink, onSearchLink, onShowToast }: SelectedLinkPanelProps) {
  const { link } = view.state.schema.marks
  const extent = selectedLink(view.state)
  if (!extent) return null
  const { href } = extent.mark.attrs
  if (mentionedId(href) !== null || (onlyNew && href)) return null

  const setLink = ({ href, from, to }: Omit<LinkTarget, 'title'>) =>
    view.dispatch(view.state.tr.removeMark(from, to, link).addMark(from, to, link.create({ href })))

  function createLink(title: string) {
    const { from, to, empty } = view.state.selection
    if (empty) return
    setLink({ href: temporaryUrl(title), from, to })
    resolveCreatedLink(view, title, { onCreateLink, onShowToast, dictionary })
  }

  return (
    <LinkEditPanel
      key={extent.from}
      view={view}
      dictionary={dictionary}
      {...extent}
      onSelectLink={setLink}
      onCreateLink={onCreateLink && createLink}
      onSearchLink={onSearchLink}
    />
  )
}
