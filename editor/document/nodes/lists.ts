import { wrappingInputRule } from 'prosemirror-inputrules'
import type { Node as DocumentNode, NodeSpec, NodeType } from 'prosemirror-model'
import { liftListItem, sinkListItem, splitListItem } from 'prosemirror-schema-list'
import type { Command } from 'prosemirror-state'
import { listToggle } from '../commands'
import { Node, type SchemaArguments } from '../Extension'
import type { TokenSpec } from '../MarkdownParser'
import type { MarkdownSerializerState, NodeWriter } from '../serializing/MarkdownSerializer'

/** Counts the lists of the same type directly before this one. Empty paragraphs between them don't separate lists in Markdown. */
function listsBefore({ serializer }: MarkdownSerializerState, parent: DocumentNode, index: number): number {
  let count = 0
  for (let before = index - 1; before >= 0; before--) {
    const node = parent.child(before)
    if (node.type === parent.child(index).type) count++
    else if (node.type.name !== 'paragraph' || serializer.serializeLine(node)) break
  }
  return count
}

/** Adjacent lists alternate between two markers, because Markdown would otherwise join them. */
export const writeList =
  (markers: [string, string]): NodeWriter =>
  (state, node, parent, index) => {
    const before = listsBefore(state, parent, index)
    state.renderList(node, '  ', () => markers[before % 2], before > 0)
  }

export function listItemKeys(type: NodeType, newItemAttributes?: { checked: boolean }): Record<string, Command> {
  return {
    Enter: splitListItem(type, newItemAttributes),
    Tab: sinkListItem(type),
    'Mod-]': sinkListItem(type),
    'Shift-Tab': liftListItem(type),
    'Mod-[': liftListItem(type),
  }
}

export class BulletList extends Node {
  name = 'bullet_list'
  schema: NodeSpec = { content: 'list_item+', group: 'block', parseDOM: [{ tag: 'ul' }], toDOM: () => ['ul', { dir: 'auto' }, 0] }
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
    toDOM: ({ attrs }) => ['ol', { dir: 'auto', start: attrs.order === 1 ? null : attrs.order }, 0],
  }

  override toMarkdown: NodeWriter = (state, node, parent, index) => {
    // Numbers in Markdown lists have at most nine digits. A list with longer numbers starts at 1 instead.
    const first = node.attrs.order > 0 && node.attrs.order + node.childCount < 1e9 ? node.attrs.order : 1
    const width = `${first + node.childCount - 1}`.length
    const before = listsBefore(state, parent, index)
    const marker = (item: number) => {
      const number = `${first + item}`
      // An indent of four spaces would turn the line into code.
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
    return listItemKeys(type)
  }
}
