import { EditorState, TextSelection } from 'prosemirror-state'
import { expect, test } from 'vitest'
import { mentionEnd } from '../document/nodes/mention'
import { documentTools } from '../document/testing'
import { triggerCharacter } from './mentionTrigger'

const { parse } = documentTools()

// "|" marks the cursor.
test.each([
  ['@|', '@'],
  ['Hi @jo|', '@jo'],
  ['Hi @jo| and more', '@jo and more'],
  ['@ann be|', '@ann be'],
  ['@ann @bo|', '@bo'],
  ['me@ann|', null],
  ['meet @ 5pm|', null],
  ['[@Ann](qv:userMention:7) hi|', null],
  ['# @ann|', null],
])('with the cursor at "|", the mention being typed in "%s" is: %s', (text, typed) => {
  const doc = parse(text.replace('|', '%'))
  const cursor = doc.textBetween(0, doc.content.size).indexOf('%') + 1
  const state = EditorState.create({ doc })
  const withCursor = state.apply(state.tr.delete(cursor, cursor + 1))
  const trigger = triggerCharacter(withCursor.apply(withCursor.tr.setSelection(TextSelection.create(withCursor.doc, cursor))))
  expect(trigger.active ? trigger.text : null).toBe(typed)
})

test.each([
  ['@an', 'Joanne Smit', '@an'],
  ['@an and more', 'Joanne Smit', '@an'],
  ['@joanne smit is here', 'Joanne Smit', '@joanne smit'],
  ['@x', 'Joanne Smit', '@'],
  ['@tomas, hello', 'Tomás Ortega', '@tomas'],
  ["@o'ne", 'Liam O’Neill', "@o'ne"],
])('in the text "%s", choosing the person %s for a mention replaces "%s"', (typed, display, replaced) => {
  expect(typed.slice(0, mentionEnd(0, typed.length, typed, display))).toBe(replaced)
})
