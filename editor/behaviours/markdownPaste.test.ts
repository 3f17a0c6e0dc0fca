import { Slice } from 'prosemirror-model'
import { expect, test } from 'vitest'
import { clipboardText } from '../document/lines'
import { randomFrom } from '../document/randomDocuments'
import { documentTools } from '../document/testing'
import { parsePastedText } from './markdownPaste'

const { parser } = documentTools()

const INDENTS = ['', '', '', '   ', '    ', '\t']
const MARKERS = ['', '', '- ', '- 12. ', '0. ', '1. ', '1. ', '2. ', '3. ', '1) ', '2) ', '12. ', '14. ', '01. ', '31. 5. ']
const TEXTS = ['May', 'add 20*30*40 cm', '2**3 and 3**2', 'password x7*k9*m', 'use `a*b*c`', '\n', '\n```\n1. `a*b` + `c*d`\n5. e*f\n```']

const wordsOf = (text: string) => text.match(/[\w*]+/g)!.join(' ')

test('pasted lists, dates and code keep their numbers and words', () => {
  for (let seed = 1; seed <= 1000; seed++) {
    const random = randomFrom(seed)
    const pick = (pieces: string[]) => pieces[Math.floor(random() * pieces.length)]
    const lines = Array.from({ length: 8 }, () => pick(INDENTS) + pick(MARKERS) + pick(TEXTS))
    const text = ['# Plan', ...lines].join('\n')
    const shown = clipboardText(new Slice(parsePastedText(text, parser), 0, 0))
    expect(wordsOf(shown), text).toBe(wordsOf(text))
  }
})
