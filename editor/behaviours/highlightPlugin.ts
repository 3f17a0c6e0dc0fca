import type { Node } from 'prosemirror-model'
import { type EditorState, Plugin, PluginKey } from 'prosemirror-state'
import { Decoration, DecorationSet, type EditorView } from 'prosemirror-view'
import { type Highlighter, loadHighlighter } from '../loadHighlighter'

type Piece = { from: number; to: number; className: string }

let highlighter: Highlighter | undefined

// A block that wasn't changed is the same object in the next document.
const known = new WeakMap<Node, Piece[]>()

/** The coloured stretches of a block's text. */
function highlight(block: Node): Piece[] {
  const { language } = block.attrs
  if (!highlighter?.getLanguage(language)) return []
  const cached = known.get(block)
  if (cached) return cached
  const template = document.createElement('template')
  template.innerHTML = highlighter.highlight(block.textContent, { language, ignoreIllegals: true }).value
  const pieces: Piece[] = []
  let offset = 0
  const walk = (parent: globalThis.Node, classes: string[]) => {
    for (const child of parent.childNodes) {
      if (child instanceof Element) walk(child, [...classes, child.className])
      else {
        const end = offset + child.textContent!.length
        if (classes.length) pieces.push({ from: offset, to: end, className: classes.join(' ') })
        offset = end
      }
    }
  }
  walk(template.content, [])
  known.set(block, pieces)
  return pieces
}

function decorate(document: Node, name: string): DecorationSet {
  const decorations: Decoration[] = []
  document.descendants((node, position) => {
    if (node.type.name !== name) return !node.isTextblock
    for (const { from, to, className } of highlight(node)) {
      decorations.push(Decoration.inline(position + 1 + from, position + 1 + to, { class: className }))
    }
    return false
  })
  return DecorationSet.create(document, decorations)
}

const hasCode = (document: Node, name: string) => {
  let found = false
  document.descendants((node) => {
    found ||= node.type.name === name && node.attrs.language !== ''
    return !found && !node.isTextblock
  })
  return found
}

/** Colours the blocks of one kind by their language. An editor for writing starts with its first change. */
export function highlightPlugin({ name, deferred = true }: { name: string; deferred?: boolean }) {
  const key = new PluginKey<DecorationSet>(`highlight-${name}`)
  const isIn = (state: EditorState) => state.selection.$head.parent.type.name === name
  return new Plugin<DecorationSet>({
    key,
    state: {
      init: (_config, { doc }) => (deferred ? DecorationSet.empty : decorate(doc, name)),
      apply: (transaction, set, before, after) => {
        const isTouched = transaction.docChanged && (isIn(before) || isIn(after))
        const isFirst = set === DecorationSet.empty && transaction.docChanged
        if (transaction.getMeta(key) || isTouched || isFirst) return decorate(transaction.doc, name)
        return set.map(transaction.mapping, transaction.doc)
      },
    },
    props: {
      decorations(state) {
        return this.getState(state)
      },
    },
    view: (view: EditorView) => {
      const load = async ({ state }: EditorView) => {
        if (highlighter || !hasCode(state.doc, name)) return
        highlighter = await loadHighlighter()
        if (!view.isDestroyed) view.dispatch(view.state.tr.setMeta(key, true))
      }
      load(view)
      return { update: (view, before) => void (before.doc !== view.state.doc && load(view)) }
    },
  })
}
