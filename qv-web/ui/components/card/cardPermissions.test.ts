import { expect, test } from 'vitest'
import { cardFixture } from './cardFixture'
import { canChooseAnonymity, canUpdateAnyField, canUpdateField, getAllowedChoices } from './cardPermissions'
import type { ContentCard } from './contentCard'

const allowed = (field: string, canUpdate = true, options?: string[]) => ({ field, canUpdate, options })
const card = (featuresUserCanEdit: unknown[] | null, canEditAllFields = false) =>
  ({ updateFeatureConstraints: { canEditAllFields, featuresUserCanEdit } }) as ContentCard

test.each<[boolean, boolean, string, ContentCard | null]>([
  [false, false, 'no card', null],
  [true, true, 'a card without constraints', { updateFeatureConstraints: null } as ContentCard],
  [true, true, 'permission for all fields', card([], true)],
  [true, true, 'permission for all fields, although one is listed as denied', card([allowed('title', false)], true)],
  [false, false, 'permission for no field', card([])],
  [false, true, 'permission for another field', card([null, allowed('body')])],
  [false, true, 'two entries for the field, the first of which denies it', card([allowed('title', false, ['a']), allowed('title')])],
  [true, true, 'permission for the field', card([allowed('title')])],
])('canUpdateField is %s and canUpdateAnyField is %s with %s', (title, anyField, _, card) => {
  expect([Boolean(canUpdateField(card, 'title')), canUpdateAnyField(card)]).toEqual([title, anyField])
})

test('a permission can restrict the choices of a field', () => {
  const choices = ['comment', 'share', 'heart'].map((value) => ({ value }))
  const getValues = (options?: string[]) =>
    getAllowedChoices(choices, canUpdateField(card([allowed('title', true, options)]), 'title')).map(({ value }) => value)
  expect(getValues(['share', 'comment'])).toEqual(['comment', 'share'])
  expect(getValues()).toEqual(['comment', 'share', 'heart'])
})

test.each([
  ['noor', null, true, true],
  ['noor', true, true, false],
  // The post may have been made anonymous under earlier settings of the chapter.
  ['noor', true, false, true],
  ['noor', false, false, false],
  ['alma', null, true, false],
])(
  'canChooseAnonymity for viewer %s of a post by noor, with displaySocialHeaders %s in the chapter and %s in the post: %s',
  (viewer, chapterShows, isShown, expected) => {
    const reference = { chapterSource: { library_settings: { displaySocialHeaders: chapterShows } } }
    expect(canChooseAnonymity(cardFixture({ reference, library_settings: { displaySocialHeaders: isShown } }), viewer)).toBe(expected)
  },
)
