import { expect, test } from 'vitest'
import { cardFixture } from './cardFixture'
import { canChooseAnonymity, canUpdateAnyField, canUpdateField, getAllowedChoices } from './cardPermissions'
import type { ContentCard } from './contentCard'

const allowed = (field: string, canUpdate = true, options?: string[]) => ({ field, canUpdate, options })
const card = (featuresUserCanEdit: unknown[] | null, canEditAllFields = false) =>
  ({ updateFeatureConstraints: { canEditAllFields, featuresUserCanEdit } }) as ContentCard

test.each<[string, ContentCard | null, boolean, boolean]>([
  ['no card', null, false, false],
  ['a card without constraints', { updateFeatureConstraints: null } as ContentCard, true, true],
  ['all fields', card([], true), true, true],
  ['all fields, whatever is listed beside', card([allowed('title', false)], true), true, true],
  ['no field', card([]), false, false],
  ['another field', card([null, allowed('body')]), false, true],
  ['the first of two entries', card([allowed('title', false, ['a']), allowed('title')]), false, true],
  ['the field', card([allowed('title')]), true, true],
])('a right to %s', (_, given, title, any) => {
  expect([Boolean(canUpdateField(given, 'title')), canUpdateAnyField(given)]).toEqual([title, any])
})

test('a right can leave only some choices', () => {
  const choices = ['comment', 'share', 'heart'].map((value) => ({ value }))
  const left = (options?: string[]) =>
    getAllowedChoices(choices, canUpdateField(card([allowed('title', true, options)]), 'title')).map(({ value }) => value)
  expect(left(['share', 'comment'])).toEqual(['comment', 'share'])
  expect(left()).toEqual(['comment', 'share', 'heart'])
})

test.each([
  ['noor', null, true, true],
  ['noor', true, true, false],
  // She may have written it while the chapter was another one.
  ['noor', true, false, true],
  ['noor', false, false, false],
  ['alma', null, true, false],
])('%s decides whether a post by noor bears her name, in a chapter that says %s: %#', (viewer, chapterShows, isShown, answer) => {
  const reference = { chapterSource: { library_settings: { displaySocialHeaders: chapterShows } } }
  expect(canChooseAnonymity(cardFixture({ reference, library_settings: { displaySocialHeaders: isShown } }), viewer)).toBe(answer)
})
