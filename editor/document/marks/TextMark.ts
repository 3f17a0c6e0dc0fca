import { toggleMark } from 'prosemirror-commands'
import type { MarkSpec, MarkType, ParseRule } from 'prosemirror-model'
import { Mark, type SchemaArguments } from '../Extension'
import type { MarkWriter } from '../serializing/MarkdownSerializer'
import { markAtLineEnd, markTypingRule } from './markTypingRule'

type MarkOptions = {
  name: string
  /** The HTML element. */
  tag: string
  /** Other HTML that is recognized when pasting. */
  otherRules?: ParseRule[]
  /** Encloses the text in Markdown. */
  delimiter: string
  token?: string
  keys: string[]
  /** Characters that create the mark when they are typed around a text. */
  typedDelimiters: string[]
  /** If set, the mark is only applied when a space or the end of the line follows, so that "__init__.py" isn't underlined. */
  closesAt?: 'space'
}

/** Formatting with the same delimiter at both ends of the text. */
export class TextMark extends Mark<MarkOptions> {
  get name() {
    return this.options.name
  }
  get schema(): MarkSpec {
    const { tag, otherRules = [] } = this.options
    return { expelEnclosingWhitespace: true, parseDOM: [{ tag }, ...otherRules], toDOM: () => [tag, 0] }
  }
  get toMarkdown(): MarkWriter {
    return { open: this.options.delimiter, close: this.options.delimiter }
  }
  override get markdownToken() {
    return this.options.token ?? ''
  }
  override keys({ type }: SchemaArguments<MarkType>) {
    return Object.fromEntries(this.options.keys.map((key) => [key, toggleMark(type)]))
  }
  override get plugins() {
    const { typedDelimiters, closesAt } = this.options
    return closesAt ? typedDelimiters.map((delimiter) => markAtLineEnd(delimiter, this.name)) : []
  }
  override inputRules({ type }: SchemaArguments<MarkType>) {
    const { typedDelimiters, closesAt } = this.options
    return typedDelimiters.map((delimiter) => markTypingRule(delimiter, type, closesAt))
  }
}

const isBold = (weight: string) => /^(?:bold|bolder|[6-9]\d\d)$/.test(weight) && null

export const strong: MarkOptions = {
  name: 'strong',
  tag: 'strong',
  // Google Docs wraps whole documents in a <b> of normal weight.
  otherRules: [
    { tag: 'b', getAttrs: ({ style }) => style.fontWeight !== 'normal' && null },
    { style: 'font-weight', getAttrs: isBold },
  ],
  delimiter: '**',
  keys: ['Mod-b', 'Mod-B'],
  typedDelimiters: ['**'],
}

export const em: MarkOptions = {
  name: 'em',
  tag: 'em',
  otherRules: [{ tag: 'i' }, { style: 'font-style=italic' }],
  delimiter: '*',
  keys: ['Mod-i', 'Mod-I'],
  typedDelimiters: ['_', '*'],
}

export const underline: MarkOptions = {
  name: 'underline',
  tag: 'u',
  otherRules: [{ style: 'text-decoration=underline' }],
  delimiter: '__',
  keys: ['Mod-u'],
  typedDelimiters: ['__'],
  closesAt: 'space',
}

export const strikethrough: MarkOptions = {
  name: 'strikethrough',
  tag: 'del',
  otherRules: [{ tag: 's' }, { tag: 'strike' }, { style: 'text-decoration=line-through' }],
  delimiter: '~~',
  token: 's',
  keys: ['Mod-d'],
  typedDelimiters: ['~', '~~'],
}

export const highlight: MarkOptions = {
  name: 'mark',
  tag: 'mark',
  delimiter: '==',
  keys: ['Mod-Ctrl-h'],
  typedDelimiters: ['=='],
}
