import type { Mark } from 'prosemirror-model'
import { Selection } from 'prosemirror-state'
import type { EditorView } from 'prosemirror-view'
import { parseUrl } from 'qv-core/utilities/parseUrl'
import { CloseIcon, PlusIcon, TrashIcon } from 'qv-web/ui/dsc/icons'
import { type FocusEvent, type KeyboardEvent, useEffect, useEffectEvent, useLayoutEffect, useRef, useState } from 'react'
import type { Dictionary } from '../dictionary'
import { isSafeUrl } from '../document/parsing/url'
import { LinkResults, type LinkSuggestion } from './LinkResults'
import { MenubarButton } from './MenubarButton'
import { useTextAnchor } from './useTextAnchor'

export type LinkTarget = { href: string; title: string; from: number; to: number }

export type LinkEditPanelProps = {
  view: EditorView
  dictionary: Dictionary
  /** The link to edit, or undefined for a new one. */
  mark?: Mark
  from: number
  to: number
  onSelectLink: (target: LinkTarget) => void
  onCreateLink?: (title: string) => void
  onRemoveLink?: () => void
  onSearchLink?: (query: string) => Promise<LinkSuggestion[]>
}

/** Adds "https://" to a URL that was typed without a scheme. */
const completeUrl = (typed: string) => (parseUrl(typed) || /^[/#]/.test(typed) ? typed : `https://${typed}`)

/** The panel for editing the URL of a link. */
export function LinkEditPanel({
  view,
  dictionary,
  mark,
  from,
  to,
  onSelectLink,
  onCreateLink,
  onRemoveLink,
  onSearchLink,
}: LinkEditPanelProps) {
  const initialValue: string = mark?.attrs.href ?? ''
  const [value, setValue] = useState(initialValue)
  const [selectedIndex, setSelectedIndex] = useState(-1)
  const [found, setFound] = useState<{ results: Record<string, LinkSuggestion[]>; latest: string }>({ results: {}, latest: '' })
  const isHandled = useRef(false)
  const panel = useRef<HTMLDivElement>(null)
  const input = useRef<HTMLInputElement>(null)
  useTextAnchor(panel, view, { from, to })
  useLayoutEffect(() => {
    // A new link has no URL yet, so the user types it next. At an existing link the panel only shows the URL, and the text keeps the focus.
    if (!initialValue) input.current?.focus({ preventScroll: true })
  }, [initialValue])

  const query = value.trim()
  const results = found.results[query] ?? found.results[found.latest] ?? []
  const { state } = view
  const suggestedTitle = query || state.doc.textBetween(state.selection.from, state.selection.to).trim()
  const offersNew = Boolean(onCreateLink) && suggestedTitle !== initialValue && !/^https?:\/\//i.test(value) && suggestedTitle

  const isUsable = !query || isSafeUrl(completeUrl(query))

  function save(typed: string, title: string) {
    const href = typed.trim() && completeUrl(typed.trim())
    if (!href || !isSafeUrl(href)) return
    isHandled.current = true
    onSelectLink({ href, title, from, to })
  }

  function unlink() {
    isHandled.current = true
    if (mark) view.dispatch(view.state.tr.removeMark(from, to, mark))
    onRemoveLink?.()
  }

  function remove() {
    unlink()
    view.focus()
  }

  function moveCursorAfterLink() {
    const { doc, tr } = view.state
    view.dispatch(tr.setSelection(Selection.near(doc.resolve(Math.min(to, doc.content.size)), -1)))
    view.focus()
  }

  function choose(index: number) {
    const result = found.results[query]?.[index]
    if (result) save(result.url, result.title)
    else if (index < 0) save(value, value)
    else if (offersNew && index === results.length) {
      isHandled.current = true
      onCreateLink?.(offersNew)
    }
    if (from !== to && (isHandled.current || !query)) moveCursorAfterLink()
  }

  async function type(text: string) {
    isHandled.current = false
    setValue(text)
    setSelectedIndex(-1)
    const search = text.trim()
    if (!search || !onSearchLink) return
    try {
      const suggestions = await onSearchLink(search)
      setFound(({ results }) => ({ results: { ...results, [search]: suggestions }, latest: search }))
    } catch (error) {
      console.error(error)
    }
  }

  function pressKey(event: KeyboardEvent) {
    const last = found.results[query]?.length ?? 0
    const actions: Record<string, () => void> = {
      Enter: () => choose(selectedIndex),
      Escape: () => {
        if (!initialValue) return remove()
        setValue(initialValue)
        isHandled.current = true
        moveCursorAfterLink()
      },
      ArrowUp: () => setSelectedIndex(Math.max(-1, selectedIndex - 1)),
      ArrowDown: () => setSelectedIndex(Math.min(selectedIndex + 1, last)),
      Tab: () => setSelectedIndex(Math.min(selectedIndex + 1, last)),
    }
    const isOwnKey = event.key in actions && !(event.shiftKey && event.key.startsWith('Arrow')) && !(event.key === 'Tab' && !results.length)
    if (!isOwnKey) return
    event.preventDefault()
    event.stopPropagation()
    actions[event.key]()
  }

  /**
   * Saves the URL when the field loses the focus, so that a button such as "Post" includes the link, and removes a link without a URL.
   * When the window itself loses the focus, the link stays, because the user may be copying its URL elsewhere.
   */
  function leaveField({ relatedTarget }: FocusEvent) {
    if (isHandled.current) return
    if (query && value !== initialValue) save(value, value)
    else if (!query && document.hasFocus() && !panel.current?.contains(relatedTarget)) unlink()
  }

  // However the panel is closed, a typed URL is saved, and a link without a URL is removed.
  const close = useEffectEvent(() => {
    if (isHandled.current || view.isDestroyed || (initialValue && value === initialValue)) return
    if (query) save(value, value)
    if (!isHandled.current && mark && !(initialValue && query)) unlink()
  })
  useEffect(() => () => close(), [])

  return (
    <div ref={panel} popover="manual" className="editor-link-panel">
      <div className="wysiwyg-editor-link-input-container">
        <input
          ref={input}
          className="wysiwyg-editor-link-input"
          value={value}
          placeholder={offersNew ? dictionary.findOrCreateDoc : dictionary.pasteLink}
          aria-label={dictionary.link}
          aria-invalid={!isUsable}
          inputMode="url"
          onChange={(event) => type(event.target.value)}
          onKeyDown={pressKey}
          onBlur={leaveField}
        />
        <MenubarButton label={dictionary.createLink} disabled={!query || !isUsable} onClick={() => choose(selectedIndex)}>
          <PlusIcon />
        </MenubarButton>
        <MenubarButton label={dictionary.removeLink} onClick={remove}>
          {initialValue ? <TrashIcon /> : <CloseIcon />}
        </MenubarButton>
      </div>
      {suggestedTitle && (results.length > 0 || offersNew) && (
        <LinkResults
          results={results}
          newTitle={offersNew}
          selectedIndex={selectedIndex}
          dictionary={dictionary}
          onHighlight={setSelectedIndex}
          onChoose={choose}
        />
      )}
    </div>
  )
}
