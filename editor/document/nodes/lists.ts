import { InputRule, wrappingInputRule } from 'prosemirror-inputrules'
import type { Node as DocumentNode, NodeSpec, NodeType } from 'prosemirror-model'
import { liftListItem, sinkListItem, splitListItem } from 'prosemirror-schema-list'
import { type Command, Plugin } from 'prosemirror-state'
import { findWrapping } from 'prosemirror-transform'
import type { EditorView, NodeView } from 'prosemirror-view'
import { changeList, listToggle } from '../commands'
import { Node, type SchemaArguments } from '../Extension'
import type { TokenSpec } from '../MarkdownParser'
import type { MarkdownSerializerState, NodeWriter } from '../writing/MarkdownSerializer'

/** How many lists of the same kind stand directly before this one. Blank paragraphs don't part two lists for a reader. */
function listsBefore({ serializer }: MarkdownSerializerState, parent: DocumentNode, index: number): number {
  let count = 0
  for (let before = index - 1; before >= 0; before--) {
    const node = parent.child(before)
    if (node.type === parent.child(index).type) count++
    else if (node.type.name !== 'paragraph' || serializer.line(node)) break
  }
  return count
}

/** Neighbouring lists take turns with two markers, or they would be read as one. */
const writeList =
  (markers: [string, string]): NodeWriter =>
  (state, node, parent, index) => {
    const before = listsBefore(state, parent, index)
    state.renderList(node, '  ', () => markers[before % 2], before > 0)
  }

function itemKeys(type: NodeType, fresh?: { checked: boolean }): Record<string, Command> {
  return {
    Enter: splitListItem(type, fresh),
    Tab: sinkListItem(type),
    'Mod-]': sinkListItem(type),
    'Shift-Tab': liftListItem(type),
    'Mod-[': liftListItem(type),
  }
}

export class BulletList extends Node {
  name = 'bullet_list'
  schema: NodeSpec = { content: 'list_item+', group: 'block', parseDOM: [{ tag: 'ul' }], toDOM: () => ['ul', 0] }
  override toMarkdown = writeList(['* ', '+ '])

  override parseMarkdown() {
    return { block: 'bullet_list' }
  }
  override commands({ type, schema }: SchemaArguments<NodeType>) {
    return () => listToggle(type, schema.nodes.list_item)
  }
  override keys({ type, schema }: SchemaArguments<NodeType>) {
    return { 'Shift-Ctrl-8': listToggle(type, schema.nodes.list_item) }
  }
  override inputRules({ type }: SchemaArguments<NodeType>) {
    return [wrappingInputRule(/^\s*([-+*])\s$/, type)]
  }
}

export class OrderedList extends Node {
  name = 'ordered_list'
  schema: NodeSpec = {
    attrs: { order: { default: 1 } },
    content: 'list_item+',
    group: 'block',
    parseDOM: [{ tag: 'ol', getAttrs: (element) => ({ order: Number.parseInt(element.getAttribute('start') ?? '', 10) || 1 }) }],
    toDOM: ({ attrs }) => (attrs.order === 1 ? ['ol', 0] : ['ol', { start: attrs.order }, 0]),
  }

  override toMarkdown: NodeWriter = (state, node, parent, index) => {
    // Markdown knows numbers of nine digits at most.
    const first = node.attrs.order > 0 && node.attrs.order + node.childCount < 1e9 ? node.attrs.order : 1
    const width = `${first + node.childCount - 1}`.length
    const before = listsBefore(state, parent, index)
    const marker = (item: number) => {
      const number = `${first + item}`
      // Four blanks before it would make the line code.
      return `${' '.repeat(Math.min(3, width - number.length))}${number}${before % 2 ? ')' : '.'} `
    }
    state.renderList(node, ' '.repeat(width + 2), marker, before > 0)
  }

  override parseMarkdown(): TokenSpec {
    return { block: 'ordered_list', getAttrs: (token) => ({ order: Number(token.attrGet('start')) || 1 }) }
  }
  override commands({ type, schema }: SchemaArguments<NodeType>) {
    return () => listToggle(type, schema.nodes.list_item)
  }
  override keys({ type, schema }: SchemaArguments<NodeType>) {
    return { 'Shift-Ctrl-9': listToggle(type, schema.nodes.list_item) }
  }
  override inputRules({ type }: SchemaArguments<NodeType>) {
    const number = (match: RegExpMatchArray) => Number(match[1])
    return [
      wrappingInputRule(
        /^(\d{1,9})\.\s$/,
        type,
        (match) => ({ order: number(match) }),
        (match, list) => list.childCount + list.attrs.order === number(match),
      ),
    ]
  }
}

export class ListItem extends Node {
  name = 'list_item'
  schema: NodeSpec = {
    content: 'paragraph block*',
    defining: true,
    draggable: true,
    parseDOM: [{ tag: 'li' }],
    toDOM: () => ['li', 0],
  }
  override toMarkdown: NodeWriter = (state, node) => state.renderContent(node)

  override parseMarkdown() {
    return { block: 'list_item' }
  }
  override keys({ type }: SchemaArguments<NodeType>) {
    return itemKeys(type)
  }
}

// To-do lists of other pages are plain lists whose items begin with a box.
const BOX = ':scope > input[type=checkbox], :scope > label > input[type=checkbox], :scope > p > input[type=checkbox]'

export class CheckboxList extends Node {
  name = 'checkbox_list'
  schema: NodeSpec = {
    content: 'checkbox_item+',
    group: 'block',
    parseDOM: [
      { tag: '[class="checkbox_list"]' },
      { tag: 'ul', getAttrs: (element) => (element.firstElementChild?.querySelector(BOX) ? null : false) },
    ],
    toDOM: () => ['ul', { class: 'checkbox_list' }, 0],
  }
  override toMarkdown = writeList(['- ', '+ '])

  override parseMarkdown() {
    return { block: 'checkbox_list' }
  }
  override commands({ type, schema }: SchemaArguments<NodeType>) {
    return () => listToggle(type, schema.nodes.checkbox_item)
  }
  override keys({ type, schema }: SchemaArguments<NodeType>) {
    return { 'Shift-Ctrl-7': listToggle(type, schema.nodes.checkbox_item) }
  }
  override inputRules({ type, schema }: SchemaArguments<NodeType>) {
    return [
      new InputRule(/^-?\s*(\[ \])\s$/, (state, _match, start, end) => {
        const transaction = state.tr.delete(start, end)
        const range = transaction.doc.resolve(start).blockRange()
        const wrapping = range && findWrapping(range, type)
        if (range && wrapping) return transaction.wrap(range, wrapping)
        // After "- " the text stands in a bullet list already.
        return changeList(transaction, type, schema.nodes.checkbox_item) ? transaction : null
      }),
    ]
  }
}

export class CheckboxItem extends Node {
  name = 'checkbox_item'
  schema: NodeSpec = {
    attrs: { checked: { default: false } },
    content: 'paragraph block*',
    defining: true,
    draggable: false,
    parseDOM: [
      {
        tag: 'li[data-type="checkbox_item"]',
        contentElement: (element) => (element as HTMLElement).querySelector<HTMLElement>(':scope > div') ?? (element as HTMLElement),
        getAttrs: (element) => ({ checked: element.className.includes('checked') }),
      },
      {
        tag: 'li',
        context: 'checkbox_list/',
        getAttrs: (element) => ({ checked: element.querySelector(BOX)?.hasAttribute('checked') ?? false }),
      },
    ],
    toDOM: ({ attrs }) => ['li', { 'data-type': 'checkbox_item', class: attrs.checked ? 'checked' : null }, ['div', 0]],
  }

  override toMarkdown: NodeWriter = (state, node) => {
    const isBlank = !state.serializer.line(node.firstChild!)
    state.write((node.attrs.checked ? '[x]' : '[ ]') + (isBlank ? '' : ' '))
    state.renderContent(node)
  }

  override parseMarkdown(): TokenSpec {
    return { block: 'checkbox_item', getAttrs: (token) => ({ checked: Boolean(token.attrGet('checked')) }) }
  }
  override keys({ type }: SchemaArguments<NodeType>) {
    return itemKeys(type, { checked: false })
  }
  override get plugins() {
    return [new Plugin({ props: { nodeViews: { checkbox_item: (node, view, getPos) => new CheckboxItemView(node, view, getPos) } } })]
  }
}

/** An item with a box that can be ticked, also by those who only read. */
class CheckboxItemView implements NodeView {
  dom = document.createElement('li')
  contentDOM = document.createElement('div')
  private box = Object.assign(document.createElement('input'), { type: 'checkbox' })

  constructor(
    node: DocumentNode,
    private view: EditorView,
    private getPos: () => number | undefined,
  ) {
    const holder = document.createElement('span')
    holder.contentEditable = 'false'
    holder.append(this.box)
    this.dom.dataset.type = 'checkbox_item'
    this.dom.append(holder, this.contentDOM)
    this.box.addEventListener('change', this.handleChange)
    this.update(node)
  }

  handleChange = () => {
    const position = this.getPos()
    if (position === undefined) return
    this.view.dispatch(this.view.state.tr.setNodeAttribute(position, 'checked', this.box.checked))
  }

  update(node: DocumentNode) {
    if (node.type.name !== 'checkbox_item') return false
    this.box.checked = node.attrs.checked
    this.dom.classList.toggle('checked', node.attrs.checked)
    return true
  }

  stopEvent = (event: Event) => event.target === this.box
  ignoreMutation = (mutation: { target: globalThis.Node }) => !this.contentDOM.contains(mutation.target)
}
