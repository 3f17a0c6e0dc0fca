import type { Mark, Node } from 'prosemirror-model'
import { normalizeInline } from '../normalizeInline'
import { escapeLineStart } from './esc'
import { tableGrid } from './tableGrid'
import { writeLine } from './writeLine'

export type NodeWriter = (state: MarkdownSerializerState, node: Node, parent: Node, index: number) => void

export type MarkWriter = {
  open: string | ((mark: Mark) => string)
  close: string | ((mark: Mark) => string)
  /** Whether the mark writes its text itself, without escaping. */
  isVerbatim?: (mark: Mark, line: Node, index: number) => boolean
  writeVerbatim?: (text: string) => string
}

const ALIGNMENT_ROW: Record<string, string> = { center: '|:---:', left: '|:---', right: '|---:' }

/** Empty lists, tables and code blocks don't count as content. */
const hasContent = (node: Node): boolean =>
  node.isText ? /\S/.test(node.text!) : node.isLeaf ? node.type.name !== 'br' : node.children.some(hasContent)

/** Converts the documents of an editor to Markdown. */
export class MarkdownSerializer {
  // Unchanged nodes keep their identity between documents, so the Markdown of lines and tables can be cached.
  private cache = new WeakMap<Node, string>()

  constructor(
    readonly nodes: Record<string, NodeWriter>,
    readonly marks: Record<string, MarkWriter>,
  ) {}

  serialize(document: Node): string {
    if (!hasContent(document)) return ''
    const state = new MarkdownSerializerState(this)
    state.renderContent(document)
    return state.out
  }

  /** The content of a paragraph or heading, independent of where it is. */
  serializeLine(node: Node): string {
    return this.cached(node, () => {
      const line = node.copy(normalizeInline(node.content))
      return writeLine(line, new MarkdownSerializerState(this), this.marks).replace(/^ /, '')
    })
  }

  serializeTable(node: Node): string {
    return this.cached(node, () => {
      const grid = tableGrid(node)
      const [header, ...rows] = grid
      const row = (cells: (Node | null)[]) => `| ${cells.map((cell) => this.serializeCell(cell)).join(' | ')} |`
      // Markdown has one alignment per column, so use the first one that is set. In tables from spreadsheets, some cells have none.
      const alignmentOf = (column: number) => grid.map((cells) => cells[column]?.attrs.alignment).find(Boolean)
      const alignments = header.map((_, column) => ALIGNMENT_ROW[alignmentOf(column)] ?? '|----')
      return [row(header), `${alignments.join('')}|`, ...rows.map(row)].join('\n')
    })
  }

  /** A cell is a single line, so its paragraphs are joined with breaks. */
  private serializeCell(cell: Node | null): string {
    const lines = cell?.children.map((paragraph) => this.serializeLine(paragraph)) ?? []
    return lines.join(' \\n ').trim().replace(/\|/g, '\\|') || '  '
  }

  private cached(node: Node, write: () => string): string {
    let text = this.cache.get(node)
    if (text === undefined) {
      text = write()
      this.cache.set(node, text)
    }
    return text
  }
}

/** The output so far, and the context for the next block. */
export class MarkdownSerializerState {
  out = ''
  /** The prefix of each line in the blocks that are open. */
  delim = ''
  /** The last closed block, until its separation from the next one has been written. */
  closed: Node | null = null
  inTightList = false
  private blank = true
  private afterMarker = false

  constructor(readonly serializer: MarkdownSerializer) {}

  atBlank() {
    return this.blank
  }

  ensureNewLine() {
    if (!this.blank) this.append('\n')
  }

  /**
   * Separates a closed block from the next one by this many line ends: one starts a new line, and two leave a blank line between the
   * blocks.
   */
  flushClose(size = 2) {
    if (!this.closed) return
    this.closed = null
    this.ensureNewLine()
    for (let line = 1; line < size; line++) this.append(`${this.delim.trimEnd()}\n`)
  }

  closeBlock(node: Node) {
    this.closed = node
  }

  write(content: string) {
    this.flushClose()
    content.split('\n').forEach((line, index) => {
      if (index) this.append('\n')
      if (this.blank) this.append(line ? this.delim : this.delim.trimEnd())
      this.append(line)
    })
  }

  /** Writes a block such as a list item: its first line starts with the marker, and all others with the prefix. */
  wrapBlock(prefix: string, marker: string, node: Node, body: () => void) {
    const { delim } = this
    this.write(marker)
    this.afterMarker = true
    this.delim += prefix
    body()
    this.delim = delim
    this.closeBlock(node)
  }

  render(node: Node, parent: Node, index: number) {
    const writer = this.serializer.nodes[node.type.name]
    if (!writer) throw new Error(`No writer for nodes of type ${node.type.name}`)
    writer(this, node, parent, index)
  }

  renderContent(parent: Node) {
    parent.forEach((node, _offset, index) => {
      this.render(node, parent, index)
    })
  }

  renderInline(parent: Node) {
    const isLineStart = this.blank || this.closed !== null || this.afterMarker
    const source = this.serializer.serializeLine(parent)
    this.write(isLineStart ? escapeLineStart(source) : source)
  }

  /** Returns what `body` writes, without adding it to the output. */
  capture(body: () => void): string {
    const { out, delim, closed, blank, inTightList } = this
    Object.assign(this, { out: '', delim: '', closed: null, blank: true, inTightList: false })
    body()
    const captured = this.out
    Object.assign(this, { out, delim, closed, blank, inTightList })
    return captured
  }

  renderList(node: Node, prefix: string, marker: (index: number) => string, isContinued: boolean) {
    if (isContinued && !this.closed) this.write('\n')
    else if (isContinued) this.flushClose(3)
    else if (this.inTightList && this.interruptsText(node)) this.flushClose(1)
    const { inTightList } = this
    this.inTightList = true
    node.forEach((item, _offset, index) => {
      if (index) this.flushClose(1)
      this.wrapBlock(prefix, marker(index), node, () => this.render(item, node, index))
    })
    this.inTightList = inTightList
  }

  /** Directly below a text, Markdown only recognizes a list if it starts at 1 and its first item isn't empty. */
  private interruptsText(list: Node): boolean {
    return (list.attrs.order ?? 1) === 1 && this.serializer.serializeLine(list.firstChild!.firstChild!) !== ''
  }

  renderTable(node: Node) {
    this.write(this.serializer.serializeTable(node))
  }

  private append(text: string) {
    if (!text) return
    this.out += text
    this.blank = text.endsWith('\n')
    this.afterMarker = false
  }
}
