import { toggleMark } from 'prosemirror-commands'
import type { InputRule } from 'prosemirror-inputrules'
import type { Attrs, MarkSpec, MarkType, NodeSpec, NodeType, Schema } from 'prosemirror-model'
import type { Command, Plugin } from 'prosemirror-state'
import type { ReactNode } from 'react'
import type { EditorInstance } from '../editorTypes'
import type { ComponentViewProps } from './ComponentView'
import type { TokenSpec } from './MarkdownParser'
import type { MarkWriter, NodeWriter } from './serializing/MarkdownSerializer'

// biome-ignore lint/suspicious/noExplicitAny: each command declares its own attributes
export type CommandFactory = (attributes?: any) => Command
export type Commands = CommandFactory | CommandFactory[] | Record<string, CommandFactory | CommandFactory[]>

export type SchemaArguments<Type = unknown> = { schema: Schema; type: Type }

/** A part of the editor. It can contribute to the schema, shortcuts, commands, plugins and the conversion from and to Markdown. */
export abstract class Extension<Options extends object = object, Type = undefined> {
  options: Options
  editor!: EditorInstance

  constructor(options?: Partial<Options>) {
    this.options = { ...this.defaultOptions, ...options } as Options
  }

  abstract get name(): string

  get type(): 'extension' | 'node' | 'mark' {
    return 'extension'
  }

  get defaultOptions(): Partial<Options> {
    return {}
  }

  get plugins(): Plugin[] {
    return []
  }

  bindEditor(editor: EditorInstance) {
    this.editor = editor
  }

  keys?(args: SchemaArguments<Type>): Record<string, Command>
  inputRules?(args: SchemaArguments<Type>): InputRule[]
  commands?(args: SchemaArguments<Type>): Commands
  component?(props: ComponentViewProps): ReactNode
}

export abstract class Node<Options extends object = object> extends Extension<Options, NodeType> {
  override get type() {
    return 'node' as const
  }

  abstract get schema(): NodeSpec

  toMarkdown: NodeWriter = () => {}

  /** The Markdown token that creates this node, if its name differs from the node's. */
  get markdownToken() {
    return ''
  }

  parseMarkdown(): TokenSpec | undefined {
    return undefined
  }
}

export abstract class Mark<Options extends object = object> extends Extension<Options, MarkType> {
  override get type() {
    return 'mark' as const
  }

  abstract get schema(): MarkSpec
  abstract get toMarkdown(): MarkWriter

  get markdownToken() {
    return ''
  }

  parseMarkdown(): TokenSpec {
    return { mark: this.name }
  }

  override commands({ type }: SchemaArguments<MarkType>): Commands {
    return (_attributes?: Attrs) => toggleMark(type)
  }
}
