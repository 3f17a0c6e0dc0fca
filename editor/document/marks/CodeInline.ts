import { toggleMark } from 'prosemirror-commands'
import type { MarkSpec, MarkType } from 'prosemirror-model'
import { Mark, type SchemaArguments } from '../Extension'
import type { MarkWriter } from '../serializing/MarkdownSerializer'
import { markTypingRule } from './markTypingRule'

/** Encloses the text in more backticks than it has in a row itself. */
function writeCode(text: string): string {
  const longest = Math.max(0, ...(text.match(/`+/g) ?? []).map((run) => run.length))
  const fence = '`'.repeat(longest + 1)
  // Markdown removes one space at each end. The padding protects spaces of the text, and separates its backticks from the fence.
  const needsPadding = longest > 0 || (/^ .* $/s.test(text) && /[^ ]/.test(text))
  return needsPadding ? `${fence} ${text} ${fence}` : fence + text + fence
}

export class CodeInline extends Mark {
  name = 'code_inline'
  schema: MarkSpec = {
    // Code can be a link; any other formatting would be lost in Markdown.
    excludes: 'code_inline strong em placeholder underline strikethrough mark',
    code: true,
    parseDOM: [{ tag: 'code' }],
    toDOM: () => ['code', { spellcheck: 'false' }, 0],
  }
  toMarkdown: MarkWriter = { open: '', close: '', isVerbatim: () => true, writeVerbatim: writeCode }

  override keys({ type }: SchemaArguments<MarkType>) {
    return { 'Mod-`': toggleMark(type) }
  }
  override inputRules({ type }: SchemaArguments<MarkType>) {
    return [markTypingRule('`', type)]
  }
}
