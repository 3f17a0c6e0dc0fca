import type { Node } from 'prosemirror-model'
import { Plugin, PluginKey } from 'prosemirror-state'
import { Decoration, DecorationSet, type EditorView } from 'prosemirror-view'
import { type Highlighter, loadHighlighter } from '../loadHighlighter'

type Piece = { from: number; to: number; className: string }

let highlighter: Highlighter | undefined

// Unchanged blocks keep their identity between documents, so their highlighting can be cached.
const highlightCache = new WeakMap<Node, Piece[]>()

/** The highlighted pieces of a block's text. */
function highlight(block: Node): Piece[] {
  const { language } = block.attrs
  if (!highlighter?.getLanguage(language)) return []
  const cached = highlightCache.get(block)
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
  highlightCache.set(block, pieces)
  return pieces
}

/** All blocks of one type, with their positions. */
function blocksOf(document: Node, name: string) {
  const blocks: { block: Node; position: number }[] = []
  document.descendants((block, position) => {
    if (block.type.name === name) blocks.push({ block, position })
    return !block.isTextblock
  })
  return blocks
}

function decorate(document: Node, name: string): DecorationSet {
  const decorations = blocksOf(document, name).flatMap(({ block, position }) =>
    highlight(block).map(({ from, to, className }) => Decoration.inline(position + 1 + from, position + 1 + to, { class: className })),
  )
  return DecorationSet.create(document, decorations)
}

function hasSameBlocks(before: Node, after: Node, name: string) {
  const [oldBlocks, newBlocks] = [blocksOf(before, name), blocksOf(after, name)]
  return oldBlocks.length === newBlocks.length && oldBlocks.every(({ block }, index) => block === newBlocks[index].block)
}

/** Syntax highlighting for blocks of one type. */
export function highlightPlugin(name: string) {
  const key = new PluginKey<DecorationSet>(`highlight-${name}`)
  return new Plugin<DecorationSet>({
    key,
    state: {
      init: (_config, { doc }) => decorate(doc, name),
      apply: (transaction, set) => {
        const { before, doc } = transaction
        if (transaction.getMeta(key) || !hasSameBlocks(before, doc, name)) return decorate(doc, name)
        return set.map(transaction.mapping, doc)
      },
    },
    props: {
      decorations(state) {
        return this.getState(state)
      },
    },
    view: (view: EditorView) => {
      const load = async ({ state: { doc } }: EditorView) => {
        if (highlighter || !blocksOf(doc, name).some(({ block }) => block.attrs.language)) return
        highlighter = await loadHighlighter()
        if (!view.isDestroyed) view.dispatch(view.state.tr.setMeta(key, true))
      }
      load(view)
      return { update: (view, before) => void (before.doc !== view.state.doc && load(view)) }
    },
  })
}
