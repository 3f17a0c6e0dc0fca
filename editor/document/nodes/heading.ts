import { setBlockType } from 'prosemirror-commands'
import { textblockTypeInputRule } from 'prosemirror-inputrules'
import type { Node as DocumentNode, NodeSpec, NodeType } from 'prosemirror-model'
import { type Command, Plugin } from 'prosemirror-state'
import { Decoration, DecorationSet } from 'prosemirror-view'
import type { Dictionary } from '../../dictionary'
import { type ShowToast, ToastType } from '../../editorTypes'
import { headingBackspace, toggleTextblock } from '../commands'
import { Node, type SchemaArguments } from '../Extension'
import type { TokenSpec } from '../MarkdownParser'
import type { NodeWriter } from '../serializing/MarkdownSerializer'

type HeadingOptions = { levels: number[]; offset?: number; dictionary: Dictionary; onShowToast?: ShowToast }

/** The id of a heading's anchor. The prefix prevents clashes with other ids on the page. */
export function headingSlug(heading: DocumentNode, repeat = 0): string {
  const words = heading.textContent.toLowerCase().match(/[\p{L}\p{N}]+/gu) ?? []
  return ['heading', ...words, ...(repeat ? [`(${repeat})`] : [])].join('-')
}

function anchors(document: DocumentNode): DecorationSet {
  const slugCounts = new Map<string, number>()
  const widgets: Decoration[] = []
  document.descendants((node, position) => {
    if (node.type.name === 'heading') {
      const slug = headingSlug(node)
      const count = slugCounts.get(slug) ?? 0
      slugCounts.set(slug, count + 1)
      const id = headingSlug(node, count)
      const anchor = () => Object.assign(window.document.createElement('a'), { id, className: 'heading-name' })
      widgets.push(Decoration.widget(position, anchor, { side: -1, key: id }))
    }
    return !node.isTextblock
  })
  return DecorationSet.create(document, widgets)
}

export class Heading extends Node<HeadingOptions> {
  name = 'heading'

  override get defaultOptions() {
    return { levels: [1, 2, 3, 4] }
  }

  get schema(): NodeSpec {
    return {
      attrs: { level: { default: 1 } },
      content: 'inline*',
      group: 'block',
      defining: true,
      draggable: false,
      parseDOM: [1, 2, 3, 4, 5, 6].map((level) => ({ tag: `h${level}`, attrs: { level } })),
      toDOM: (node) => [`h${node.attrs.level}`, 0],
    }
  }

  override toMarkdown: NodeWriter = (state, node) => {
    // In Markdown, a "#" at the end belongs to the heading's syntax, unless it is escaped.
    state.write(`${'#'.repeat(node.attrs.level)} ${state.serializer.serializeLine(node).replace(/#$/, '\\#')}`)
    state.closeBlock(node)
  }

  override parseMarkdown(): TokenSpec {
    return { block: 'heading', getAttrs: ({ tag }) => ({ level: Number(tag.slice(1)) }) }
  }

  override commands({ type, schema }: SchemaArguments<NodeType>) {
    return (attributes: { level: number }) => toggleTextblock(type, schema.nodes.paragraph, attributes)
  }

  override keys({ type }: SchemaArguments<NodeType>): Record<string, Command> {
    const levels = this.options.levels.map((level) => [`Shift-Ctrl-${level}`, setBlockType(type, { level })])
    return { ...Object.fromEntries(levels), Backspace: headingBackspace(type) }
  }

  override inputRules({ type }: SchemaArguments<NodeType>) {
    return this.options.levels.map((level) => textblockTypeInputRule(new RegExp(`^(#{1,${level}})\\s$`), type, { level }))
  }

  override get plugins() {
    return [
      new Plugin<DecorationSet>({
        state: {
          init: (_config, state) => anchors(state.doc),
          apply: (transaction, set) => (transaction.docChanged ? anchors(transaction.doc) : set),
        },
        props: {
          decorations(state) {
            return this.getState(state)
          },
          nodeViews: { heading: (node) => this.draw(node) },
        },
      }),
    ]
  }

  /** The button copies a link to the heading. The page's style sheet decides whether it is visible. */
  private draw(node: DocumentNode) {
    const dom = document.createElement(`h${Math.min(6, node.attrs.level + (this.options.offset ?? 0))}`)
    const button = Object.assign(document.createElement('button'), { type: 'button', className: 'heading-anchor', textContent: '#' })
    button.contentEditable = 'false'
    button.addEventListener('click', () => this.handleCopyLink(dom))
    const contentDOM = document.createElement('span')
    dom.append(button, contentDOM)
    return { dom, contentDOM }
  }

  async handleCopyLink(heading: HTMLElement) {
    const anchor = heading.previousElementSibling
    if (!anchor?.classList.contains('heading-name')) throw new Error('Did not find anchor as previous sibling of heading')
    await navigator.clipboard.writeText(`${location.href.split('#')[0]}#${anchor.id}`)
    this.options.onShowToast?.(this.options.dictionary.linkCopied, ToastType.Info)
  }
}
