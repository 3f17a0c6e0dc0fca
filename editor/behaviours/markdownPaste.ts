import type { MarkdownIt, Token } from 'markdown-it'
import { toggleMark } from 'prosemirror-commands'
import { Fragment, Slice } from 'prosemirror-model'
import { Plugin } from 'prosemirror-state'
import { cellAround, isInTable } from 'prosemirror-tables'
import type { EditorView } from 'prosemirror-view'
import { parseUrl } from 'qv-core/utilities/parseUrl'
import { Extension } from '../document/Extension'
import { clipboardText, fitIntoCell } from '../document/lines'
import type { MarkdownParser } from '../document/MarkdownParser'
import { findEmbed } from '../document/parsing/embedsRule'
import { plainParagraphs } from '../document/plainParagraphs'
import { isInCode } from '../document/queries'
import type { UploadOptions } from '../editorTypes'
import { cleanPastedHtml } from './cleanPastedHtml'
import { pastedPicturesPlugin } from './pastedPictures'

/** Whether the text is nothing but a URL. Checks the scheme, because "Note: buy milk" is a valid URL too. */
export const isParsableUrl = (text: string) => /^(?:https?:\/\/|mailto:|tel:)\S+$/i.test(text) && parseUrl(text) !== undefined

// Patterns that suggest Markdown. Underscores and unpaired asterisks don't count, because code and logs are full of them.
const MARKDOWN = [
  /^ {0,3}#{1,6} \S/m,
  /^ {0,3}(?:[-*+]|\d+[.)]) \S/m,
  /^ {0,3}> ?\S/m,
  /^ {0,3}(?:```|~~~|:::)/m,
  /^\|.*\|$/m,
  /\[[^\]\n]+\]\([^)\s]+\)/,
  /(?<![\w*])\*{1,3}[^\s*](?:[^*\n]*[^\s*])?\*{1,3}(?![\w*])/,
  /`[^`\n]+`/,
]

const isMarkdown = (text: string) => MARKDOWN.some((pattern) => pattern.test(text))

/** Escapes numbers until Markdown changes none of them. It would count the dates "12. May" and "14. May" anew. */
function keepNumbers(text: string, tokenizer: MarkdownIt): string {
  const lines = text.split(/\r\n?|\n/)
  const lists: Token[][] = []
  for (const token of tokenizer.parse(text, {})) {
    if (token.type === 'ordered_list_open') lists.push([])
    if (token.type === 'list_item_open') {
      const [line] = token.map!
      // "- 12. May" and "12. 5. 2026" contain no list in a list.
      lines[line] = lines[line].replace(/^([ \t>]*(?:[-*+]|\d+[.)])[ \t]{1,4}\d+)(?=[.)]\s)/, '$1\\')
      if (token.info) lists.at(-1)!.push(token)
    }
    if (token.type !== 'ordered_list_close') continue
    const items = lists.pop()!
    const [first] = items[0].map!
    // Only "1." starts a list directly below a text. That text may end with "31. May".
    const isBelowNumber = /^\d+[.)] .*\n1[.)] /.test(lines.slice(first - 1, first + 1).join('\n'))
    // The editor's lists start at 1 or later, and have no leading zeros.
    if (!isBelowNumber && items.every(({ info }, index) => info === `${(Number(items[0].info) || 1) + index}`)) continue
    for (const { map } of items) {
      const [line] = map!
      // Without a blank line, the text would continue the list or quote before it.
      const gap = /^\d/.test(lines[line]) && /^[ \t>*+-]/.test(lines[line - 1]) ? '\n' : ''
      lines[line] = gap + lines[line].replace(/^\W*\d+(?=[.)])/, '$&\\')
    }
  }
  // Markdown may now join the lists above and below an escaped number.
  const escaped = lines.join('\n')
  return escaped === text ? text : keepNumbers(escaped, tokenizer)
}

/** Whether the text is probably code: it has indented lines, and some lines end as in a program. */
const isCode = (text: string) =>
  !/^ {0,3}(?:```|~~~)/m.test(text) &&
  /\n(?: {2,}|\t)\S/.test(text) &&
  /[(){}=<>]/.test(text) &&
  (/^(?!\s*(?:[-*+]|\d+[.)]) ).*(?:[{};]|\):)\s*$/m.test(text) || /^\s*<[a-z!?].*>\s*\n/i.test(text))

/** Converts text from another program: code, Markdown or neither. */
export function parsePastedText(text: string, parser: MarkdownParser): Fragment {
  const { schema, tokenizer } = parser
  if (isCode(text)) return Fragment.from(schema.node('code_block', { language: '' }, schema.text(text.replace(/\r\n?/g, '\n').trimEnd())))
  if (!isMarkdown(text)) return Fragment.from(plainParagraphs(schema, text))
  return parser.parse(keepNumbers(text, tokenizer), { isPasted: true }).content
}

/** Whether content is inserted into a table: at the pointer if it is dropped, and otherwise at the cursor. */
function isForTable(view: EditorView): boolean {
  const { event } = window
  if (!(event instanceof DragEvent)) return isInTable(view.state)
  const target = view.posAtCoords({ left: event.clientX, top: event.clientY })
  return target !== null && cellAround(view.state.doc.resolve(target.pos)) !== null
}

export class MarkdownPaste extends Extension<UploadOptions> {
  name = 'markdown-paste'

  override get plugins() {
    return [
      new Plugin({
        props: {
          clipboardTextSerializer: clipboardText,
          transformPastedHTML: cleanPastedHtml,
          transformPasted: (slice, view) => (isForTable(view) ? fitIntoCell(slice) : slice),
          handlePaste: (view, { clipboardData }) => {
            if (!view.editable || !clipboardData) return false
            const text = clipboardData.getData('text/plain')
            if (isParsableUrl(text.trim()) && !isInCode(view.state)) return this.pasteUrl(view, text.trim())
            if (!text || clipboardData.getData('text/html')) return false
            this.pasteText(view, text)
            return true
          },
        },
      }),
      pastedPicturesPlugin(this.options),
    ]
  }

  private pasteUrl(view: EditorView, href: string): boolean {
    const { state, dispatch } = view
    const { link } = state.schema.marks
    const { from, to, empty } = state.selection
    // Selected text becomes a link, but a selected URL is replaced.
    const isUrl = isParsableUrl(state.doc.textBetween(from, to, '\n').trim())
    if (!empty && !isUrl && toggleMark(link, { href })(state, dispatch)) return true
    // The URL of a video becomes an embedded video in an empty paragraph, and a link within a text.
    const embed = state.selection.$from.parent.content.size === 0 && findEmbed(this.editor.props.embeds, href)
    if (embed) return this.editor.commands.embed(embed)
    dispatch(state.tr.replaceSelectionWith(state.schema.text(href, [link.create({ href })]), false).scrollIntoView())
    return true
  }

  private pasteText(view: EditorView, text: string) {
    const { state } = view
    const { schema, tr } = state
    if (isInCode(state)) return view.dispatch(tr.insertText(text).scrollIntoView())
    const content = parsePastedText(text, this.editor.parser)
    // If the pasted text begins with a paragraph, that paragraph continues the current line.
    const isLine = content.firstChild!.type === schema.nodes.paragraph
    const endsOpen = content.lastChild!.type === schema.nodes.paragraph
    const slice = new Slice(content, isLine ? 1 : 0, endsOpen ? 1 : 0)
    view.dispatch(tr.replaceSelection(isInTable(state) ? fitIntoCell(slice) : slice).scrollIntoView())
  }
}
