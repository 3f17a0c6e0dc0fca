import { InputRule } from 'prosemirror-inputrules'
import type { Node as DocumentNode, NodeSpec, NodeType } from 'prosemirror-model'
import { Plugin } from 'prosemirror-state'
import { findWrapping } from 'prosemirror-transform'
import type { EditorView, NodeView } from 'prosemirror-view'
import { changeList, listToggle } from '../commands'
import { Node, type SchemaArguments } from '../Extension'
import type { TokenSpec } from '../MarkdownParser'
import type { NodeWriter } from '../serializing/MarkdownSerializer'
import { listItemKeys, writeList } from './lists'

// On other sites, to-do lists are plain lists whose items start with a checkbox.
const BOX = ':scope > input[type=checkbox], :scope > label > input[type=checkbox], :scope > p > input[type=checkbox]'
const isItem = (element: Element | null) => Boolean(element?.matches('[role=checkbox]') || element?.querySelector(BOX))
const isTicked = (element: Element) =>
  element.matches('.checked, [aria-checked=true]') || Boolean(element.querySelector(BOX)?.hasAttribute('checked'))

export class CheckboxList extends Node {
  name = 'checkbox_list'
  schema: NodeSpec = {
    content: 'checkbox_item+',
    group: 'block',
    parseDOM: [{ tag: '[class="checkbox_list"]' }, { tag: 'ul', getAttrs: (element) => isItem(element.firstElementChild) && null }],
    toDOM: () => ['ul', { class: 'checkbox_list', dir: 'auto' }, 0],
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
        // Typing "- " has already created a bullet list, so change its type.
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
        getAttrs: (element) => ({ checked: isTicked(element) }),
      },
    ],
    toDOM: ({ attrs }) => ['li', { 'data-type': 'checkbox_item', class: attrs.checked ? 'checked' : null }, ['div', 0]],
  }

  override toMarkdown: NodeWriter = (state, node) => {
    const isBlank = !state.serializer.serializeLine(node.firstChild!)
    state.write((node.attrs.checked ? '[x]' : '[ ]') + (isBlank ? '' : ' '))
    state.renderContent(node)
  }

  override parseMarkdown(): TokenSpec {
    return { block: 'checkbox_item', getAttrs: (token) => ({ checked: Boolean(token.attrGet('checked')) }) }
  }
  override keys({ type }: SchemaArguments<NodeType>) {
    return listItemKeys(type, { checked: false })
  }
  override get plugins() {
    return [new Plugin({ props: { nodeViews: { checkbox_item: (node, view, getPos) => new CheckboxItemView(node, view, getPos) } } })]
  }
}

/** An item whose checkbox can be ticked, in a read-only text too. */
class CheckboxItemView implements NodeView {
  dom = document.createElement('li')
  contentDOM = document.createElement('div')
  private box = Object.assign(document.createElement('input'), { type: 'checkbox' })

  constructor(
    node: DocumentNode,
    private view: EditorView,
    private getPos: () => number | undefined,
  ) {
    const wrapper = document.createElement('span')
    wrapper.contentEditable = 'false'
    wrapper.append(this.box)
    this.dom.dataset.type = 'checkbox_item'
    this.dom.append(wrapper, this.contentDOM)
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
