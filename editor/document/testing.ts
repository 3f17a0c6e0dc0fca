import { Schema } from 'prosemirror-model'
import { defaultExtensions } from '../defaultExtensions'
import { base } from '../dictionary'
import type { EditorInstance, EmbedDescriptor } from '../editorTypes'
import { ExtensionManager } from './ExtensionManager'

const nothing = () => {}

const video = {
  matcher: (href: string) => /^https:\/\/video\.example\/(\w+)$/.exec(href),
  component: nothing,
} as unknown as EmbedDescriptor

/** The parser and serializer of an editor, without a DOM. */
export function documentTools() {
  const editor = { props: { embeds: [video] } } as unknown as EditorInstance
  const options = { dictionary: base, onSelectTable: nothing, onSelectRow: nothing, onSelectColumn: nothing, onKeyboardShortcut: nothing }
  const mention = { onMentionOpen: nothing, onMentionClose: nothing, isMentionOpen: () => false }
  const manager = new ExtensionManager(defaultExtensions({ ...options, ...mention }), editor)
  const schema = new Schema({ nodes: manager.nodes, marks: manager.marks })
  const parser = manager.parser({ schema })
  const serializer = manager.serializer()
  return { schema, parser, parse: (text: string) => parser.parse(text), write: serializer.serialize.bind(serializer), video }
}
