import { wrappingInputRule } from 'prosemirror-inputrules'
import type { Node as DocumentNode, NodeSpec, NodeType } from 'prosemirror-model'
import { Plugin } from 'prosemirror-state'
import type { EditorView, NodeView } from 'prosemirror-view'
import type { Dictionary } from '../../dictionary'
import { wrapOrLift } from '../commands'
import { Node, type SchemaArguments } from '../Extension'
import type { TokenSpec } from '../MarkdownParser'
import type { NodeWriter } from '../serializing/MarkdownSerializer'

type NoticeOptions = { dictionary: Dictionary }

const STYLES = ['info', 'warning', 'tip'] as const

export class ContainerNotice extends Node<NoticeOptions> {
  name = 'container_notice'
  schema: NodeSpec = {
    attrs: { style: { default: 'info' } },
    content: 'block+',
    group: 'block',
    defining: true,
    draggable: true,
    parseDOM: [
      {
        tag: 'div.notice-block',
        preserveWhitespace: 'full',
        contentElement: 'div:last-child',
        getAttrs: ({ className }) => ({ style: STYLES.find((style) => className.includes(style)) }),
      },
    ],
    toDOM: ({ attrs }) => ['div', { class: `notice-block ${attrs.style}` }, ['div', 0]],
  }

  override toMarkdown: NodeWriter = (state, node) => {
    const content = state.capture(() => state.renderContent(node))
    // The fence must be longer than any in the content.
    const longest = Math.max(2, ...(content.match(/^[\s>]*:{3,}/gm) ?? []).map((line) => line.replace(/[^:]/g, '').length))
    const fence = ':'.repeat(longest + 1)
    const style = (node.attrs.style || 'info').replace(/^:/, ' :')
    state.write(`\n${[fence + style, ...(content ? [content] : []), fence].join('\n')}`)
    state.closeBlock(node)
  }

  override parseMarkdown(): TokenSpec {
    return { block: 'container_notice', getAttrs: ({ info }) => ({ style: info || 'info' }) }
  }
  override commands({ type }: SchemaArguments<NodeType>) {
    return (attributes?: { style: string }) => wrapOrLift(type, attributes)
  }
  override inputRules({ type }: SchemaArguments<NodeType>) {
    return [wrappingInputRule(/^:::$/, type)]
  }
  override get plugins() {
    const draw = (node: DocumentNode, view: EditorView, getPos: () => number | undefined) =>
      new NoticeView(node, view, getPos, this.options.dictionary)
    return [new Plugin({ props: { nodeViews: { container_notice: draw } } })]
  }
}

/** A box with a menu for its style. The icon comes from the style sheet. */
class NoticeView implements NodeView {
  dom = document.createElement('div')
  contentDOM = document.createElement('div')
  private select = document.createElement('select')

  constructor(
    node: DocumentNode,
    private view: EditorView,
    private getPos: () => number | undefined,
    dictionary: Dictionary,
  ) {
    const icon = document.createElement('div')
    icon.className = 'icon'
    // The cursor would stop at an empty element, and what is typed there would be lost.
    icon.textContent = ' '
    this.select.append(...STYLES.map((style) => new Option(dictionary[style], style)))
    this.select.ariaLabel = 'Style'
    this.select.addEventListener('change', this.handleStyleChange)
    const wrapper = document.createElement('div')
    wrapper.className = 'notice-style'
    wrapper.contentEditable = icon.contentEditable = 'false'
    wrapper.append(this.select)
    this.dom.append(icon, wrapper, this.contentDOM)
    this.update(node)
  }

  handleStyleChange = () => {
    const position = this.getPos()
    if (position === undefined) return
    this.view.dispatch(this.view.state.tr.setNodeAttribute(position, 'style', this.select.value))
  }

  update(node: DocumentNode) {
    if (node.type.name !== 'container_notice') return false
    // Only accept a single plain word as a class name, so that a notice can't use the classes of the page.
    this.dom.className = `notice-block ${/^[a-z]+$/.test(node.attrs.style) ? node.attrs.style : ''}`
    this.select.value = node.attrs.style
    return true
  }

  stopEvent = (event: Event) => event.target === this.select
  ignoreMutation = (mutation: { target: globalThis.Node }) => !this.contentDOM.contains(mutation.target)
}
