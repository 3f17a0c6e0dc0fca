import { InputRule } from 'prosemirror-inputrules'
import type { MarkType } from 'prosemirror-model'

/**
 * Marks a text when its closing delimiter is typed, and takes the delimiters away. With two groups in the pattern the
 * first is the text with its delimiters, the second the text alone; with one group the whole match is the former.
 */
export function markTypingRule(pattern: RegExp, type: MarkType): InputRule {
  return new InputRule(
    pattern,
    (state, match, start, end) => {
      const delimited = match[2] === undefined ? match[0] : match[1]
      const text = match[2] ?? match[1]
      const from = start + match[0].lastIndexOf(delimited)
      const textFrom = from + delimited.indexOf(text)
      const textTo = textFrom + text.length
      const transaction = state.tr.delete(textTo, end).delete(from, textFrom)
      return transaction.addMark(from, from + text.length, type.create()).removeStoredMark(type)
    },
    { inCodeMark: false },
  )
}
