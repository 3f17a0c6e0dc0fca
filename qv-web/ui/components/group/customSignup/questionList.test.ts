import { describe, expect, it, test } from 'vitest'
import { addField, addProfileField, type EditedField, moveField, removeField, toEditedFields, toStoredFields } from './questionList'

const questions = (...prompts: string[]): EditedField[] => prompts.map((prompt, index) => ({ key: prompt, id: prompt, prompt, index }))
const order = (fields: readonly EditedField[]) => fields.map(({ prompt, index }) => `${index}${prompt || '*'}`).join(' ')

test.each<[string, EditedField[], string]>([
  ['a new one comes last', addField(questions('a', 'b'), {}), '0a 1b 2*'],
  ['what is asked of the profile comes first', addProfileField(questions('a', 'b'), { type: 'profile_location' }), '0* 1a 2b'],
  ['one is removed', removeField(questions('a', 'b', 'c'), 'a'), '0b 1c'],
  ['one moves down', moveField(questions('a', 'b', 'c'), 'a', 'c'), '0b 1c 2a'],
  ['one moves up', moveField(questions('a', 'b', 'c'), 'c', 'a'), '0c 1a 2b'],
])('%s', (_name, fields, expected) => expect(order(fields)).toBe(expected))

describe('an id', () => {
  const idsOf = (...fields: Partial<EditedField>[]) =>
    toStoredFields(fields.map((field, index) => ({ ...addField([], {})[0]!, index, ...field }))).map(({ id }) => id)

  it('says what it is about, and is nobody else’s', () => {
    const [first] = idsOf({ prompt: "What's your role?" })
    const number = Number(/^cf_0_whatSYourRole(\d+)$/.exec(first!)![1])
    const taken = `cf_1_whatSYourRole${number + 1}`
    expect(idsOf({ id: taken }, { prompt: "What's your role?" })).toEqual([taken, `cf_1_whatSYourRole${number + 2}`])
  })
  it('is the same at a second try', () => {
    const fields = addField([], { prompt: 'Why?' })
    expect(toStoredFields(fields)).toEqual(toStoredFields(fields))
  })
  it('is the one that was typed, unless that was erased', () => {
    expect(idsOf({ tempId: ' oranges ' }, { tempId: ' ' })).toEqual(['oranges', expect.stringMatching(/^cf_1_\d+$/)])
  })
  it('stays, and nothing of the editing is stored', () => {
    const stored = [{ __typename: 'CustomSignupField' as const, id: 'a', index: 0, prompt: 'A' }]
    expect(toStoredFields(toEditedFields(stored as never))).toEqual([
      { id: 'a', index: 0, prompt: 'A', defaultComparator: 'MULTI_AND_POS' },
    ])
  })
})
