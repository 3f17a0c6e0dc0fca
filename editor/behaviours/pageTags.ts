import type { Node } from 'prosemirror-model'
import { Plugin } from 'prosemirror-state'
import { Decoration, DecorationSet } from 'prosemirror-view'
import type { ReactNode } from 'react'
import { Extension } from '../document/Extension'
import { PAGE_TAG } from '../document/parsing/verbatimRule'

/** Tags aren't replaced inside these marks. */
const NO_TAGS_IN = new Set(['code_inline', 'link'])

type PageTagsOptions = { renderTag?: (tag: string) => ReactNode }

/** Replaces tags such as `[tr:welcome]` with their content in read-only texts. While editing, the tag itself is shown. */
export class PageTags extends Extension<PageTagsOptions> {
  name = 'page_tags'

  override get plugins() {
    const { renderTag } = this.options
    if (!renderTag) return []

    const draw = (tag: string) => () => {
      const element = document.createElement('span')
      this.editor.portals.set(element, renderTag(tag))
      return element
    }
    const destroy = (element: globalThis.Node) => this.editor.portals.delete(element as HTMLElement)

    function decorate(doc: Node): DecorationSet {
      const decorations: Decoration[] = []
      doc.descendants((node, position) => {
        if (node.type.spec.code) return false
        if (!node.isText || node.marks.some(({ type }) => NO_TAGS_IN.has(type.name))) return
        for (const { 0: tag, index } of node.text!.matchAll(PAGE_TAG)) {
          const start = position + index
          decorations.push(
            Decoration.widget(start, draw(tag), { key: tag, destroy }),
            Decoration.inline(start, start + tag.length, { class: 'page-tag' }),
          )
        }
      })
      return DecorationSet.create(doc, decorations)
    }

    return [
      new Plugin<DecorationSet>({
        state: {
          init: (_config, { doc }) => decorate(doc),
          apply: (transaction, set) => (transaction.docChanged ? decorate(transaction.doc) : set),
        },
        props: {
          decorations(state) {
            return this.getState(state)
          },
        },
      }),
    ]
  }
}
