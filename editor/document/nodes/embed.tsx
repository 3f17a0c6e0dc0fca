import type { NodeSpec, NodeType } from 'prosemirror-model'
import type { EmbedAttrs } from '../../editorTypes'
import type { ComponentViewProps } from '../ComponentView'
import { insertNode } from '../commands'
import { Node, type SchemaArguments } from '../Extension'
import type { TokenSpec } from '../MarkdownParser'
import { findEmbed } from '../parsing/embedsRule'
import { esc, escapeUrl } from '../serializing/esc'
import type { NodeWriter } from '../serializing/MarkdownSerializer'

export class Embed extends Node {
  name = 'embed'

  get schema(): NodeSpec {
    return {
      group: 'block',
      atom: true,
      attrs: { href: {}, component: {}, matches: {} },
      leafText: ({ attrs }) => attrs.href,
      parseDOM: [{ tag: 'iframe[src]', getAttrs: (element) => findEmbed(this.editor.props.embeds, element.getAttribute('src')!) ?? false }],
      toDOM: ({ attrs }) => ['iframe', { src: attrs.href }],
    }
  }

  override toMarkdown: NodeWriter = (state, node) => {
    const { href } = node.attrs
    state.write(`[${esc(href, { before: '[', after: ']', isLinked: true })}](${escapeUrl(href)})`)
    state.closeBlock(node)
  }

  override parseMarkdown(): TokenSpec {
    return { node: 'embed', getAttrs: ({ meta }) => meta }
  }

  override commands({ type }: SchemaArguments<NodeType>) {
    return (attributes: EmbedAttrs) => insertNode(type.create(attributes))
  }

  override component({ node, ...props }: ComponentViewProps) {
    const Component = node.attrs.component
    return <Component attrs={node.attrs} {...props} />
  }
}
