import { setBlockType } from 'prosemirror-commands'
import { InputRule, wrappingInputRule } from 'prosemirror-inputrules'
import type { NodeSpec, NodeType } from 'prosemirror-model'
import type { Command } from 'prosemirror-state'
import { isInTable } from 'prosemirror-tables'
import { insertNode, wrapOrLift } from '../commands'
import { Node, type SchemaArguments } from '../Extension'
import type { NodeWriter } from '../serializing/MarkdownSerializer'

export class Doc extends Node {
  name = 'doc'
  schema: NodeSpec = { content: 'block+' }
}

export class Text extends Node {
  name = 'text'
  schema: NodeSpec = { group: 'inline' }
}

export class Br extends Node {
  name = 'br'
  schema: NodeSpec = {
    inline: true,
    group: 'inline',
    selectable: false,
    linebreakReplacement: true,
    leafText: () => '\n',
    parseDOM: [{ tag: 'br' }],
    toDOM: () => ['br'],
  }
  override toMarkdown: NodeWriter = (state) => state.write(' \\n ')
  override parseMarkdown() {
    return { node: 'br' }
  }
  override commands({ type }: SchemaArguments<NodeType>) {
    return () => insertNode(type.create())
  }
  override keys({ type }: SchemaArguments<NodeType>): Record<string, Command> {
    return { 'Shift-Enter': (state, dispatch) => isInTable(state) && insertNode(type.create())(state, dispatch) }
  }
}

export class Paragraph extends Node {
  name = 'paragraph'
  schema: NodeSpec = { content: 'inline*', group: 'block', parseDOM: [{ tag: 'p' }], toDOM: () => ['p', 0] }

  override toMarkdown: NodeWriter = (state, node, parent, index) => {
    if (state.serializer.serializeLine(node)) state.renderInline(node)
    else if (parent.type === parent.type.schema.topNodeType) return state.write('\n')
    // Inside other blocks a blank line could end the block, so an empty paragraph is written as a backslash.
    else if (parent.childCount > 1 && !(index === 0 && parent.type.name === 'checkbox_item')) state.write('\\')
    state.closeBlock(node)
  }
  override parseMarkdown() {
    return { block: 'paragraph' }
  }
  override commands({ type }: SchemaArguments<NodeType>) {
    return () => setBlockType(type)
  }
  override keys({ type }: SchemaArguments<NodeType>) {
    return { 'Shift-Ctrl-0': setBlockType(type) }
  }
}

export class Blockquote extends Node {
  name = 'blockquote'
  schema: NodeSpec = {
    content: 'block+',
    group: 'block',
    defining: true,
    parseDOM: [{ tag: 'blockquote' }],
    toDOM: () => ['blockquote', { dir: 'auto' }, 0],
  }
  override toMarkdown: NodeWriter = (state, node) => state.wrapBlock('> ', '> ', node, () => state.renderContent(node))
  override parseMarkdown() {
    return { block: 'blockquote' }
  }
  override inputRules({ type }: SchemaArguments<NodeType>) {
    return [wrappingInputRule(/^\s*>\s$/, type)]
  }
  override commands({ type }: SchemaArguments<NodeType>) {
    return () => wrapOrLift(type)
  }
  override keys({ type }: SchemaArguments<NodeType>) {
    return { 'Ctrl->': wrapOrLift(type), 'Mod-]': wrapOrLift(type) }
  }
}

export class HorizontalRule extends Node {
  name = 'hr'
  schema: NodeSpec = { group: 'block', parseDOM: [{ tag: 'hr' }], toDOM: () => ['hr'] }
  override toMarkdown: NodeWriter = (state, node) => {
    state.write('\n---')
    state.closeBlock(node)
  }
  override parseMarkdown() {
    return { node: 'hr' }
  }
  override inputRules({ type }: SchemaArguments<NodeType>) {
    return [
      new InputRule(/^(?:---|___\s|\*\*\*\s)$/, (state, _match, start, end) => {
        const $start = state.doc.resolve(start)
        const index = $start.index(-1)
        if (!$start.node(-1).canReplaceWith(index, index, type)) return null
        return state.tr.delete(start, end).insert($start.before(), type.create())
      }),
    ]
  }
  override commands({ type }: SchemaArguments<NodeType>) {
    return () => insertNode(type.create())
  }
  override keys({ type }: SchemaArguments<NodeType>) {
    return { 'Mod-_': insertNode(type.create()) }
  }
}
