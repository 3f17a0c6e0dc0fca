import type { EditorView } from 'prosemirror-view'
import { useOutsideClick } from 'qv-web/ui/dsc/menu/useOutsideClick'
import { useRef } from 'react'
import type { Dictionary } from '../dictionary'
import { LinkEditPanel } from './LinkEditPanel'
import { resolveCreatedLink, temporaryUrl } from './resolveCreatedLink'
import type { LinkOptions } from './SelectedLinkPanel'

type InsertLinkBarProps = LinkOptions & { view: EditorView; dictionary: Dictionary; onClose: () => void }

/** Asks for a URL and inserts a link at the cursor. */
export function InsertLinkBar({ view, dictionary, onClose, onCreateLink, onSearchLink, onShowToast }: InsertLinkBarProps) {
  const bar = useRef<HTMLDivElement>(null)
  useOutsideClick([bar], onClose)

  function insertLink(href: string, title: string) {
    onClose()
    view.focus()
    const { schema, selection, tr } = view.state
    const mark = schema.marks.link.create({ href })
    if (selection.empty) view.dispatch(tr.replaceSelectionWith(schema.text(title, [mark]), false).scrollIntoView())
  }

  function createLink(title: string) {
    insertLink(temporaryUrl(title), title)
    resolveCreatedLink(view, title, { onCreateLink, onShowToast, dictionary })
  }

  const { from, to } = view.state.selection
  return (
    <div ref={bar}>
      <LinkEditPanel
        view={view}
        dictionary={dictionary}
        from={from}
        to={to}
        onSelectLink={({ href, title }) => insertLink(href, title)}
        onCreateLink={onCreateLink && createLink}
        onRemoveLink={onClose}
        onSearchLink={onSearchLink}
      />
    </div>
  )
}
