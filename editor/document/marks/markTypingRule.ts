import { InputRule } from 'prosemirror-inputrules'
import type { MarkType } from 'prosemirror-model'

/**
 * Marks a text when the sign behind it is typed, and takes both signs away. As for readers, a sign opens where a word
 * begins and closes where one ends: "2*3*4" and "x==1 && y==2" stay as they are.
 */
export function markTypingRule(sign: string, type: MarkType, closesAt: 'its sign' | 'the next blank' = 'its sign'): InputRule {
  const [letter] = sign
  const wordBegins = `(?<=^|[\\s\\p{Ps}\\p{Pi}"'${'*_~='.replace(letter, '')}])`
  const end = closesAt === 'its sign' ? '' : `([\\p{Pe}\\p{Pf}.,;:!?"']*[ \u00a0])`
  const pattern = new RegExp(
    `${wordBegins}[${letter}]{${sign.length}}([^\\s${letter}](?:[^${letter}]*[^\\s${letter}])?)${sign.replaceAll('*', '\\*')}${end}$`,
    'u',
  )
  return new InputRule(
    pattern,
    (state, [, text], start, end, typed) => {
      const transaction = state.tr.insertText(typed, end)
      for (const from of [start + sign.length + text.length, start]) transaction.delete(from, from + sign.length)
      return transaction.addMark(start, start + text.length, type.create()).removeStoredMark(type)
    },
    { inCodeMark: false },
  )
}
