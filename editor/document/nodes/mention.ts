import type { NodeSpec, NodeType } from 'prosemirror-model'
import type { Command } from 'prosemirror-state'
import { toSearchText } from 'qv-core/rules/searchText'
import { mentionState } from '../../behaviours/mentionTrigger'
import { Node, type SchemaArguments } from '../Extension'
import { MENTION_URL_PREFIX } from '../parsing/url'
import { esc, escapeUrl } from '../serializing/esc'
import type { NodeWriter } from '../serializing/MarkdownSerializer'

type MentionAttributes = { id: string; display: string }

/** The end of the text that the chosen name replaces: the "@" and as much of the typed text as is part of the name. */
export function mentionEnd(from: number, to: number, text: string, display: string): number {
  const name = toSearchText(display)
  const isOfName = (typed: string) => !/[\s.,;:!?)]$/.test(typed) && name.includes(toSearchText(typed))
  let end = Math.min(to, from + display.length + 1)
  while (end > from + 1 && !isOfName(text.slice(1, end - from))) end--
  return end
}

export class Mention extends Node {
  name = 'mention'
  schema: NodeSpec = {
    inline: true,
    group: 'inline',
    draggable: true,
    atom: true,
    attrs: { id: {}, display: {} },
    leafText: ({ attrs }) => `@${attrs.display}`,
    parseDOM: [
      {
        tag: 'span[data-mention-id][data-mention-display]',
        getAttrs: ({ dataset }) => ({ id: dataset.mentionId, display: dataset.mentionDisplay }),
      },
    ],
    toDOM: ({ attrs }) => [
      'span',
      { class: 'mention-input-node', 'data-mention-id': attrs.id, 'data-mention-display': attrs.display },
      `@${attrs.display}`,
    ],
  }

  override toMarkdown: NodeWriter = (state, { attrs }) => {
    const name = esc(`@${attrs.display}`, { before: '[', after: ']', isLinked: true })
    state.write(`[${name}](${escapeUrl(MENTION_URL_PREFIX + attrs.id)})`)
  }

  override commands({ type }: SchemaArguments<NodeType>) {
    return ({ id, display }: MentionAttributes): Command =>
      (state, dispatch) => {
        const { active, range, text } = mentionState(state)
        if (!active || !dispatch) return true
        const end = mentionEnd(range.from, range.to, text, display)
        const mention = type.create({ id, display })
        dispatch(state.tr.replaceWith(range.from, end, [mention, state.schema.text('\u00a0')]).scrollIntoView())
        return true
      }
  }
}
