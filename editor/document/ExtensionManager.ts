import type { InputRule } from 'prosemirror-inputrules'
import { keymap } from 'prosemirror-keymap'
import type { MarkSpec, NodeSpec, Schema } from 'prosemirror-model'
import type { Plugin } from 'prosemirror-state'
import type { EditorView } from 'prosemirror-view'
import type { EditorInstance, EmbedDescriptor } from '../editorTypes'
import type { CommandFactory, Extension, Mark, Node, SchemaArguments } from './Extension'
import { MarkdownParser } from './MarkdownParser'
import { markdownRules } from './parsing/markdownRules'
import { MarkdownSerializer } from './serializing/MarkdownSerializer'

// biome-ignore lint/suspicious/noExplicitAny: each command declares its own attributes
export type CommandTable = Record<string, (attributes?: any) => boolean>

// biome-ignore lint/suspicious/noExplicitAny: the list mixes extensions with different options
export type AnyExtension = Extension<any, any>

const isNode = (extension: AnyExtension): extension is Node => extension.type === 'node'
const isMark = (extension: AnyExtension): extension is Mark => extension.type === 'mark'

/**
 * Combines the extensions of an editor. If several handle the same key or typed text, the first one wins. If several define a node, mark or
 * command with the same name, the last one wins.
 */
export class ExtensionManager {
  private readonly embeds: readonly EmbedDescriptor[]
  private readonly isReadOnly: boolean

  constructor(
    readonly extensions: AnyExtension[] = [],
    editor?: EditorInstance,
  ) {
    this.embeds = editor?.props.embeds ?? []
    this.isReadOnly = editor?.props.readOnly ?? false
    if (editor) for (const extension of extensions) extension.bindEditor(editor)
  }

  get nodes(): Record<string, NodeSpec> {
    return Object.fromEntries(this.extensions.filter(isNode).map(({ name, schema }) => [name, schema]))
  }

  get marks(): Record<string, MarkSpec> {
    return Object.fromEntries(this.extensions.filter(isMark).map(({ name, schema }) => [name, schema]))
  }

  get plugins(): Plugin[] {
    return this.extensions.flatMap((extension) => extension.plugins)
  }

  /** Behaviours come before nodes and marks, so that they handle keys and typed text first. */
  private get behaviourFirst(): AnyExtension[] {
    return [...this.extensions].sort((a, b) => Number(b.type === 'extension') - Number(a.type === 'extension'))
  }

  private arguments(extension: AnyExtension, schema: Schema): SchemaArguments {
    return { schema, type: schema.nodes[extension.name] ?? schema.marks[extension.name] }
  }

  keymaps({ schema }: { schema: Schema }): Plugin[] {
    return this.behaviourFirst.flatMap((extension) => (extension.keys ? keymap(extension.keys(this.arguments(extension, schema))) : []))
  }

  inputRules({ schema }: { schema: Schema }): InputRule[] {
    return this.behaviourFirst.flatMap((extension) => extension.inputRules?.(this.arguments(extension, schema)) ?? [])
  }

  serializer(): MarkdownSerializer {
    const writers = <Kind extends Node | Mark>(extensions: Kind[]) =>
      Object.fromEntries(extensions.map(({ name, toMarkdown }) => [name, toMarkdown as Kind['toMarkdown']]))
    return new MarkdownSerializer(writers(this.extensions.filter(isNode)), writers(this.extensions.filter(isMark)))
  }

  parser({ schema }: { schema: Schema }): MarkdownParser {
    const tokens = this.extensions.flatMap((extension) => {
      const spec = isNode(extension) || isMark(extension) ? extension.parseMarkdown() : undefined
      return spec ? [[(extension as Node).markdownToken || extension.name, spec]] : []
    })
    return new MarkdownParser(schema, markdownRules({ embeds: this.embeds, linkify: this.isReadOnly }), Object.fromEntries(tokens))
  }

  commands({ schema, view }: { schema: Schema; view: EditorView }): CommandTable {
    const table: CommandTable = {}
    const run = (factory: CommandFactory, attributes: unknown) => {
      if (!view.editable) return false
      view.focus()
      return factory(attributes)(view.state, view.dispatch, view)
    }
    const register = (name: string, factories: CommandFactory | CommandFactory[]) => {
      table[name] = (attributes) =>
        [factories]
          .flat()
          .map((factory) => run(factory, attributes))
          .some(Boolean)
    }
    for (const extension of this.extensions) {
      const commands = extension.commands?.(this.arguments(extension, schema))
      if (typeof commands === 'function' || Array.isArray(commands)) register(extension.name, commands)
      else for (const [name, factories] of Object.entries(commands ?? {})) register(name, factories)
    }
    return table
  }
}
