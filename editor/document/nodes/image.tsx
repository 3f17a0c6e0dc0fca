import { InputRule } from 'prosemirror-inputrules'
import type { NodeSpec, NodeType } from 'prosemirror-model'
import { type Command, NodeSelection } from 'prosemirror-state'
import { imageUploadPlaceholders, imageUploadPlugin } from '../../behaviours/imageUpload'
import type { UploadOptions } from '../../editorTypes'
import type { ComponentViewProps } from '../ComponentView'
import { Node, type SchemaArguments } from '../Extension'
import type { TokenSpec } from '../MarkdownParser'
import { isStorableImage } from '../parsing/url'
import { esc, escapeUrl } from '../serializing/esc'
import type { NodeWriter } from '../serializing/MarkdownSerializer'

export class Image extends Node<UploadOptions> {
  name = 'image'
  schema: NodeSpec = {
    inline: true,
    group: 'inline',
    draggable: true,
    attrs: { src: {}, alt: { default: null } },
    leafText: ({ attrs }) => attrs.alt ?? '',
    parseDOM: [
      {
        tag: 'img[src]',
        getAttrs: (element) => {
          const src = element.getAttribute('src')!
          return isStorableImage(src) && { src, alt: element.getAttribute('alt') }
        },
      },
    ],
    toDOM: ({ attrs }) => ['img', { src: attrs.src, alt: attrs.alt }],
  }

  override toMarkdown: NodeWriter = (state, node) => {
    const alt = (node.attrs.alt ?? '').replace(/[\r\n]+/g, '')
    state.write(`![${esc(alt, { before: '[', after: ']', isLinked: true })}](${escapeUrl(node.attrs.src)})`)
  }

  override parseMarkdown(): TokenSpec {
    return {
      node: 'image',
      getAttrs: (token) => ({ src: token.attrGet('src'), alt: token.children!.map(({ content }) => content).join('') || null }),
    }
  }

  override commands({ type }: SchemaArguments<NodeType>) {
    return (attributes: { src: string; alt?: string }): Command =>
      (state, dispatch) => {
        dispatch?.(state.tr.insert(state.selection.to, type.create(attributes)).scrollIntoView())
        return true
      }
  }

  override inputRules({ type }: SchemaArguments<NodeType>) {
    const pattern = /!\[(?<alt>[^\][]*?)]\((?<filename>[^\][]*?)(?=“|\))“?(?<layoutclass>[^\][”]+)?”?\)$/
    return [
      new InputRule(pattern, (state, match, start, end) => {
        const { alt, filename } = match.groups!
        return isStorableImage(filename) ? state.tr.replaceWith(start, end, type.create({ src: filename, alt })) : null
      }),
    ]
  }

  override get plugins() {
    return [imageUploadPlaceholders, imageUploadPlugin(this.options)]
  }

  override component({ node, isSelected, isEditable, getPos }: ComponentViewProps) {
    const handleSelect = (event: React.MouseEvent) => {
      event.preventDefault()
      const { view } = this.editor
      view.dispatch(view.state.tr.setSelection(NodeSelection.create(view.state.doc, getPos()!)))
      view.focus()
    }
    return (
      // biome-ignore lint/a11y/noStaticElementInteractions: the arrow keys select the image too
      // biome-ignore lint/a11y/useKeyWithClickEvents: the arrow keys select the image too
      <span
        className={isSelected ? 'image ProseMirror-selectednode' : 'image'}
        contentEditable={false}
        onClick={isEditable ? handleSelect : undefined}
      >
        <img src={node.attrs.src} alt={node.attrs.alt ?? ''} />
      </span>
    )
  }
}
