import { EditorState } from 'prosemirror-state'
import { expect, test } from 'vitest'
import { documentTools } from '../testing'
import { Link } from './Link'

const { parse, write, schema } = documentTools()

test.each([
  ['<https://a.org/d/edit?key=7>', '?key=7', '', 'https://a.org/d/edit'],
  ['[https://a.org/edit?key=7](https://a.org/edit?key=7).', 'edit?key=7', 'v', 'https://a.org/v.'],
  ['<https://a.org/d/edit?key=7>', 'd', 'e', 'https://a.org/e/edit?key=7'],
  ['<https://www.a.org/d>', 'https://www.', '', '[a.org/d](https://www.a.org/d)'],
  ['[ann@a.org](mailto:ann@a.org)', 'ann', 'bob', 'bob@a.org'],
  ['[the plan](https://a.org/d)', 'the ', '', '[plan](https://a.org/d)'],
])('in %s, replacing "%s" with "%s" stores %s', (stored, part, typed, expected) => {
  const state = EditorState.create({ doc: parse(stored), plugins: new Link().plugins })
  const from = state.doc.textContent.indexOf(part) + 1
  const change = state.tr.replaceWith(from, from + part.length, typed ? schema.text(typed) : [])
  expect(write(state.apply(change).doc)).toBe(expected)
})

test('a link stays if the keyboard of a phone deletes the word before it', () => {
  const state = EditorState.create({ doc: parse('Go[plan](https://a.org/d)'), plugins: new Link().plugins })
  const change = state.tr.delete(1, 3).setMeta('composition', 1)
  expect(write(state.apply(change).doc)).toBe('[plan](https://a.org/d)')
})
