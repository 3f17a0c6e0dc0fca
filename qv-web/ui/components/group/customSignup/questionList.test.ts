import type { CustomSignupField } from 'qv-core/graphql/generated/schemaTypes'
import { describe, expect, it, test, vi } from 'vitest'
import { addField, addProfileField, type EditedField, moveField, removeField, toEditedFields, toStoredFields } from './questionList'

const questions = (...prompts: string[]): EditedField[] => prompts.map((prompt, index) => ({ key: prompt, id: prompt, prompt, index }))
const order = (fields: readonly EditedField[]) => fields.map(({ prompt, index }) => `${index}${prompt || '*'}`).join(' ')

test.each<[string, EditedField[], string]>([
  ['a new question comes last', addField(questions('a', 'b'), {}), '0a 1b 2*'],
  ['a profile question comes first', addProfileField(questions('a', 'b'), [], { type: 'profile_location' }), '0* 1a 2b'],
  ['the rest is renumbered when a question is removed', removeField(questions('a', 'b', 'c'), 'a'), '0b 1c'],
  ['a question moves down', moveField(questions('a', 'b', 'c'), 'a', 'c'), '0b 1c 2a'],
  ['a question moves up', moveField(questions('a', 'b', 'c'), 'c', 'a'), '0c 1a 2b'],
])('the list of sign-up questions: %s', (_name, fields, expected) => expect(order(fields)).toBe(expected))

describe('the id of a sign-up question', () => {
  const idsOf = (...fields: Partial<EditedField>[]) =>
    toStoredFields(fields.map((field, index) => ({ ...addField([], {})[0]!, index, ...field }))).map(({ id }) => id)

  it('describes the question', () => {
    expect(idsOf({ prompt: "What's your role?" })).toEqual([expect.stringMatching(/^cf_0_whatSYourRole\w{10}$/)])
  })
  it('differs from that of an earlier question with the same text', async () => {
    const idOnNewPage = async () => {
      vi.resetModules()
      const page = await import('./questionList')
      return page.toStoredFields(page.addField([], { prompt: 'I accept the rules' }))[0]!.id
    }
    expect(await idOnNewPage()).not.toBe(await idOnNewPage())
  })
  it('stays the same when saving is retried', () => {
    const fields = addField([], { prompt: 'Why?' })
    expect(toStoredFields(fields)).toEqual(toStoredFields(fields))
  })
  it('is the one that was typed, unless it is blank', () => {
    expect(idsOf({ tempId: ' oranges ' }, { tempId: ' ' })).toEqual(['oranges', expect.stringMatching(/^cf_1_\w{10}$/)])
  })
  it("tells the member's organization and location apart without naming the group", () => {
    const ids = (['profile_organization', 'profile_location'] as const).map((type) => addProfileField([], [], { type })[0]!.id)
    expect(ids).toEqual(['profile_organization', 'profile_location'])
  })
  it('is kept when the question about the location is turned off and on again', () => {
    const stored = [{ id: 'cf_0_1', type: 'profile_location' }] as CustomSignupField[]
    expect(addProfileField([], stored, { type: 'profile_location' })[0]!.id).toBe('cf_0_1')
  })
  it('is kept when the question is saved, while empty options are left out', () => {
    const stored = [{ __typename: 'CustomSignupField' as const, id: 'a', index: 0, prompt: 'A', options: ['Yes', '', ' '] }]
    expect(toStoredFields(toEditedFields(stored as never))).toEqual([
      { id: 'a', index: 0, prompt: 'A', options: ['Yes'], defaultComparator: 'MULTI_AND_POS' },
    ])
  })
})
