import { InputRule } from 'prosemirror-inputrules'
import type { MarkType } from 'prosemirror-model'
import { Plugin, type Transaction } from 'prosemirror-state'
import type { EditorView } from 'prosemirror-view'
import { isInCode } from '../queries'

const PUNCTUATION = `[\\p{Pe}\\p{Pf}.,;:!?"']*`

/** As in Markdown, a delimiter must be at the edge of a word, so that "2*3*4" and "x==1 && y==2" remain unchanged. */
function delimitedPattern(delimiter: string, end: string): RegExp {
  const [character] = delimiter
  const wordStart = `(?<=^|[\\s\\p{Ps}\\p{Pi}"'${'*_~='.replace(character, '')}])`
  return new RegExp(
    `${wordStart}[${character}]{${delimiter.length}}([^\\s${character}](?:[^${character}]*[^\\s${character}])?)${delimiter.replaceAll('*', '\\*')}${end}$`,
    'u',
  )
}

/** Marks the text after the delimiter at `start` and removes both delimiters. */
function markBetween(transaction: Transaction, type: MarkType, delimiter: string, text: string, start: number) {
  for (const from of [start + delimiter.length + text.length, start]) transaction.delete(from, from + delimiter.length)
  return transaction.addMark(start, start + text.length, type.create()).removeStoredMark(type)
}

/** Applies a mark when its closing delimiter is typed, or the space after it. */
export function markTypingRule(delimiter: string, type: MarkType, closesAt: 'delimiter' | 'space' = 'delimiter'): InputRule {
  return new InputRule(
    delimitedPattern(delimiter, closesAt === 'delimiter' ? '' : `(${PUNCTUATION}[ \u00a0])`),
    (state, [, text], start, end, typed) => markBetween(state.tr.insertText(typed, end), type, delimiter, text, start),
    { inCodeMark: false },
  )
}

/**
 * Some marks are only applied when a space is typed after them. At the end of a line there may be no space, so this plugin applies them on
 * Enter and when the editor loses the focus.
 */
export function markAtLineEnd(delimiter: string, name: string): Plugin {
  const pattern = delimitedPattern(delimiter, PUNCTUATION)
  function markLastWords({ state, dispatch, editable }: EditorView) {
    const { $from, empty } = state.selection
    const { parent, parentOffset } = $from
    if (!editable || !empty || parentOffset < parent.content.size || isInCode(state)) return false
    const match = pattern.exec(parent.textBetween(0, parentOffset, null, '\ufffc'))
    if (match) dispatch(markBetween(state.tr, state.schema.marks[name], delimiter, match[1], $from.start() + match.index))
    return false
  }
  return new Plugin({
    props: {
      handleKeyDown: (view, { key, isComposing }) => key === 'Enter' && !isComposing && markLastWords(view),
      handleDOMEvents: { blur: markLastWords },
    },
  })
}
