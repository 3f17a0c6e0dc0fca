import { baseKeymap } from 'prosemirror-commands'
import { dropCursor } from 'prosemirror-dropcursor'
import { gapCursor } from 'prosemirror-gapcursor'
import { inputRules } from 'prosemirror-inputrules'
import { keymap } from 'prosemirror-keymap'
import { Schema } from 'prosemirror-model'
import { EditorState, Selection, type Transaction } from 'prosemirror-state'
import { AttrStep } from 'prosemirror-transform'
import { EditorView, type NodeViewConstructor } from 'prosemirror-view'
import { scrollBehavior } from 'qv-core/utilities/prefersReducedMotion'
import { type ReactNode, type RefObject, startTransition, useEffect, useLayoutEffect, useMemo, useReducer, useRef, useState } from 'react'
import { defaultExtensions } from './defaultExtensions'
import { base, type Dictionary } from './dictionary'
import { ComponentView } from './document/ComponentView'
import { type AnyExtension, ExtensionManager } from './document/ExtensionManager'
import { NodePortals } from './document/NodePortals'
import { selectCells } from './document/nodes/tableCommands'
import { toHref } from './document/parsing/url'
import type { EditorInstance, EmbedDescriptor, ShowToast } from './editorTypes'
import { dark as darkTheme, type EditorTheme, light } from './theme'

export { light as theme } from './theme'

export type MarkdownEditorOptions = {
  value?: string
  defaultValue?: string
  placeholder?: string
  extensionsProp?: AnyExtension[]
  autoFocus?: boolean
  /** Text that was typed before the editor had loaded. It is added at the end. */
  earlyText?: string
  readOnly?: boolean
  /** Whether there is a sticky toolbar above the text and buttons below it. */
  hasToolbars?: boolean
  readOnlyWriteCheckboxes?: boolean
  dictionaryProp?: Partial<Dictionary>
  dark?: boolean
  theme?: EditorTheme
  /** Whether the document is a template, in which placeholders can be edited like other text. */
  template?: boolean
  headingsOffset?: number
  /** A CSS selector of the element to scroll to. */
  scrollTo?: string
  handleDOMEvents?: Record<string, (view: EditorView, event: Event) => boolean | undefined>
  maxLength?: number
  /** In a message, Shift+Enter works like Enter, and a new line doesn't start a new paragraph. */
  isMessage?: boolean
  embeds?: readonly EmbedDescriptor[]
  uploadImage?: (file: File) => Promise<string | undefined>
  onImageUploadStart?: () => void
  onImageUploadStop?: () => void
  /** Receives pasted and dropped images if the text can't contain any. */
  onPictures?: (files: File[]) => void
  onSave?: (options: { done: boolean }) => void
  onCancel?: () => void
  /** Receives a function that returns the text as Markdown. */
  onChange?: (getMarkdown: () => string) => void
  onClickLink?: (href: string, event: MouseEvent) => void
  onHoverLink?: (event: MouseEvent) => boolean | undefined
  onClickHashtag?: (href: string, event: MouseEvent) => void
  onShowToast?: ShowToast
  onMentionInput?: (search: string) => void
  /** Renders the content that replaces a tag such as `[tr:welcome]` in read-only texts. */
  renderTag?: (tag: string) => ReactNode
}

function openLink(href: string) {
  const url = toHref(href)
  if (url) window.open(url, '_blank', 'noopener')
}

/** Whether a transaction ticked or cleared a checkbox, the only change that a read-only text reports. */
const isCheckboxChange = ({ steps }: Transaction) => steps.some((step) => step instanceof AttrStep && step.attr === 'checked')

/** Areas that the toolbars may cover, in px. The cursor is kept between them. */
const TOOLBAR_MARGINS = { top: 110, bottom: 80, left: 0, right: 0 }

/** Whether the line with the cursor is at least partly visible and not covered by a toolbar. */
function isCursorVisible(view: EditorView) {
  const { left, top, bottom } = view.coordsAtPos(view.state.selection.head)
  return [top + 3, bottom - 3].some((height) => view.dom.contains(document.elementFromPoint(left, height)))
}

/**
 * If a text begins with something that can't be edited, such as a checkbox, Chrome and Safari set no cursor when it gets the focus, and what
 * is typed would be lost. ProseMirror only sets the cursor if it has moved since.
 */
function restoreCursor(view: EditorView) {
  if (getSelection()?.rangeCount === 0) view.focus()
}

/** Creates an editor and provides its commands and the state that its menus need. */
export function useMarkdownEditor(options: MarkdownEditorOptions) {
  const { value, readOnly = false, autoFocus, scrollTo, dictionaryProp, theme, dark } = options
  const latest = useRef(options)
  latest.current = options

  const element = useRef<HTMLDivElement>(null)
  const portals = useRef<NodePortals>(null)
  portals.current ??= new NodePortals()
  const editor = useRef({ props: {}, portals: portals.current } as unknown as EditorInstance)
  const dictionary = useMemo(() => ({ ...base, ...dictionaryProp }), [dictionaryProp])
  const getTheme = () => theme ?? (dark ? darkTheme : light)

  const [linkMenuOpen, setLinkMenuOpen] = useState(false)
  const [mentionsMenuOpen, setMentionsMenuOpen] = useState(false)
  const [mentionsMenuSearch, setMentionsMenuSearch] = useState('')
  // Whether the mentions menu is visible. It is hidden if there are no suggestions, and Enter then starts a new line.
  const isMentionOpen = useRef(false)
  const isFromPointer = useRef(false)
  const [, renderAgain] = useReducer((tick: number) => tick + 1, 0)

  const createState = (text?: string) => {
    const { schema, parser, plugins, keymaps, inputRules: rules } = editor.current
    const doc = parser.parse(text || latest.current.defaultValue || '')
    const basePlugins = [
      dropCursor({ color: getTheme().cursor }),
      gapCursor(),
      inputRules({ rules }),
      keymap(baseKeymap),
      keymap({ 'Shift-Enter': baseKeymap.Enter }),
    ]
    const state = EditorState.create({ schema, doc, plugins: [...plugins, ...keymaps, ...basePlugins] })
    // Apply an empty transaction, so that plugins can complete the parsed document, for example with an empty line at its end.
    return state.apply(state.tr)
  }

  const dispatch = (transaction: Transaction) => {
    const { view, serializer } = editor.current
    const { state, transactions } = view.state.applyTransaction(transaction)
    isFromPointer.current = Boolean(transaction.getMeta('pointer'))
    view.updateState(state)
    const { readOnly, readOnlyWriteCheckboxes, onChange } = latest.current
    const isReported = !readOnly || (readOnlyWriteCheckboxes && transactions.some(isCheckboxChange))
    if (isReported && transactions.some(({ docChanged }) => docChanged)) onChange?.(() => serializer.serialize(view.state.doc))
    // Updating the menus has a lower priority than showing the typed character.
    startTransition(renderAgain)
  }

  // biome-ignore lint/correctness/useExhaustiveDependencies: the editor is created only once
  useLayoutEffect(() => {
    if (!element.current) throw new Error('createView called before ref available')
    const instance = editor.current
    const host = forwardCalls(latest)
    instance.element = element.current
    instance.props = { embeds: host.embeds ?? [], dark, theme, template: host.template, readOnly }
    const extensions = defaultExtensions({
      ...host,
      dictionary,
      placeholder: host.placeholder ?? 'Write something nice...',
      onClickLink: host.onClickLink ?? openLink,
      onSelectTable: (state) => dispatch(selectCells(state, {})),
      onSelectRow: (row, state) => dispatch(selectCells(state, { row })),
      onSelectColumn: (column, state) => dispatch(selectCells(state, { column })),
      onSave: () => latest.current.onSave?.({ done: false }),
      onSaveAndExit: () => latest.current.onSave?.({ done: true }),
      onKeyboardShortcut: () => setLinkMenuOpen(true),
      onMentionOpen: (search) => {
        setMentionsMenuOpen(true)
        setMentionsMenuSearch(search)
        latest.current.onMentionInput?.(search || ' ')
      },
      onMentionClose: () => setMentionsMenuOpen(false),
      isMentionOpen: () => isMentionOpen.current,
    })
    const manager = new ExtensionManager([...extensions, ...(host.extensionsProp ?? [])], instance)
    const { nodes, marks, plugins } = manager
    const schema = new Schema({ nodes, marks })
    Object.assign(instance, {
      extensions: manager,
      nodes,
      marks,
      plugins,
      schema,
      keymaps: manager.keymaps({ schema }),
      serializer: manager.serializer(),
      parser: manager.parser({ schema }),
      inputRules: manager.inputRules({ schema }),
      nodeViews: nodeViews(instance, manager),
    })
    const view = new EditorView(element.current, {
      state: createState(),
      dispatchTransaction: dispatch,
      editable: () => !latest.current.readOnly,
      nodeViews: instance.nodeViews,
      handleDOMEvents: { focus: restoreCursor, ...host.handleDOMEvents },
      // Don't scroll on a click if the cursor is visible: text moving under the pointer would be selected, and a click on a link would
      // miss.
      handleScrollToSelection: (view) => isFromPointer.current && isCursorVisible(view),
      ...(host.hasToolbars && { scrollThreshold: TOOLBAR_MARGINS, scrollMargin: TOOLBAR_MARGINS }),
      attributes: (): Record<string, string> => {
        if (latest.current.readOnly) return { class: 'rich-text', translate: 'yes' }
        return { class: 'rich-text', role: 'textbox', 'aria-multiline': 'true', 'aria-label': host.placeholder ?? 'Text' }
      },
    })
    Object.assign(instance, { view, commands: manager.commands({ schema, view }) })
    if (host.earlyText) {
      view.dispatch(view.state.tr.setSelection(Selection.atEnd(view.state.doc)))
      view.pasteText(host.earlyText)
    }
    renderAgain()
    return () => view.destroy()
  }, [])

  // biome-ignore lint/correctness/useExhaustiveDependencies: only a new value replaces the document
  useEffect(() => {
    if (value) editor.current.view.updateState(createState(value))
  }, [value])

  // biome-ignore lint/correctness/useExhaustiveDependencies: the focus is set once, not whenever `autoFocus` changes
  useEffect(() => {
    const { view } = editor.current
    view.setProps({ editable: () => !readOnly })
    // Don't take the focus from another field in which the user is typing.
    if (readOnly || !autoFocus || document.activeElement?.matches('input, textarea')) return
    view.dispatch(view.state.tr.setSelection(Selection.atEnd(view.state.doc)))
    view.focus()
  }, [readOnly])

  useEffect(() => {
    if (!scrollTo) return
    try {
      document.querySelector(scrollTo)?.scrollIntoView({ behavior: scrollBehavior() })
    } catch (error) {
      console.warn(`Attempted to scroll to invalid hash: ${scrollTo}`, error)
    }
  }, [scrollTo])

  return {
    editor,
    element,
    getTheme,
    dictionary,
    linkMenuOpen,
    setLinkMenuOpen,
    mentionsMenuOpen,
    setMentionsMenuOpen,
    mentionsMenuSearch,
    isMentionOpen,
  }
}

/** Wraps the host's callbacks, so that the latest version of each is called. */
function forwardCalls(latest: RefObject<MarkdownEditorOptions>): MarkdownEditorOptions {
  const options = latest.current as Record<string, unknown>
  const forwarded = Object.entries(options).map(([name, value]) => {
    if (typeof value !== 'function') return [name, value]
    return [name, (...args: unknown[]) => (latest.current as Record<string, typeof value>)[name]?.(...args)]
  })
  return Object.fromEntries(forwarded)
}

/** Views for nodes that are rendered by a React component. */
function nodeViews(editor: EditorInstance, { extensions }: ExtensionManager): Record<string, NodeViewConstructor> {
  const withComponent = extensions.filter((extension) => extension.component)
  return Object.fromEntries(
    withComponent.map((extension) => [
      extension.name,
      (node, view, getPos) => new ComponentView((props) => extension.component!(props), { editor, node, view, getPos }),
    ]),
  )
}
