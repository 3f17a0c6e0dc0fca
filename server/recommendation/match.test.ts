import type { CustomFieldType, CustomSignupField } from 'qv-core/graphql/generated/schemaTypes'
import { expect, test } from 'vitest'
import { type Comparable, compareAnswers, precision } from './match'

const side = (answers: Record<string, string[]>, type?: CustomFieldType, profile: Comparable = {}): Comparable => ({
  ...profile,
  customFields: [
    {
      manager: 'platform',
      parent: 'root',
      parentGroup: null,
      values: Object.entries(answers).map(([id, values]) => ({ id, values, type })),
    },
  ],
})

test('to match two people, their answers are only compared if the same group asked the question', () => {
  const asker = (parentGroup: string) => ({
    customFields: side({ sport: ['Chess'] }).customFields!.map((set) => ({ ...set, manager: 'group' as const, parentGroup })),
  })
  const compared = [asker('hikers'), asker('singers'), side({ sport: ['Chess'] })].map((other) => compareAnswers(asker('hikers'), other))
  expect(compared.map(({ length }) => length)).toEqual([1, 0, 0])
})

test('if a question was excluded from the matching of people, its answers are not compared until the question allows it again', () => {
  const mine = side({ sport: ['Chess'] })
  const excluded = {
    customFields: mine.customFields?.map((set) => ({ ...set, values: [{ ...set.values[0], comparator: 'NONE' as const }] })),
  }
  const questions = [{ id: 'sport', defaultComparator: 'MULTI_AND_POS' } as CustomSignupField]
  const compared = [
    compareAnswers(mine, mine),
    compareAnswers(mine, excluded),
    compareAnswers(excluded, mine),
    compareAnswers(excluded, excluded, () => questions),
  ]
  expect(compared.map(({ length }) => length)).toEqual([1, 0, 0, 1])
})

test.each<[string, number, Record<string, string[]>, Record<string, string[]>, number]>([
  ['no answers', 0, {}, {}, 0],
  ['the same answer', 1, { sport: ['Climbing'] }, { sport: ['climbing '] }, 0],
  ['different answers', 0, { sport: ['Climbing'] }, { sport: ['Chess'] }, 0],
  ['half of the answers in common', 0.5, { sport: ['Climbing', 'Chess'] }, { sport: ['Chess'] }, 0],
  ['answers to different questions', 0, { sport: ['Chess'] }, { food: ['Chess'] }, 0],
  ['one group in common', 0.25, {}, {}, 1],
  ['a common group and half of the answers in common', 0.625, { sport: ['Climbing', 'Chess'] }, { sport: ['Chess'] }, 1],
])('two people with %s match with a precision of %s', (_name, expected, own, others, inCommon) => {
  expect(precision(compareAnswers(side(own), side(others)), inCommon)).toBeCloseTo(expected)
})

const at = (longitude: number, organization = 'mill'): Comparable => ({
  organization,
  location: { location: { type: 'Point', coordinates: [longitude, 50] } } as Comparable['location'],
})
const shared = { a: ['me'] }

test.each<[string, Partial<CustomSignupField>[], Comparable, Comparable, number]>([
  ['not at all', [{ defaultComparator: 'NONE' }], side({ a: ['x'] }), side({ a: ['x'] }), 0],
  ['by any common answer', [{ defaultComparator: 'MULTI_OR_POS' }], side({ a: ['x', 'y'] }), side({ a: ['x', 'z'] }), 1],
  ['by weight', [{ weight: 1 }, { id: 'b', weight: 0.25 }], side({ a: ['x'], b: ['x'] }), side({ a: ['x'], b: ['y'] }), 0.8],
  ['not at all with a weight of 0', [{ weight: 0 }], side({ a: ['x'] }), side({ a: ['x'] }), 0],
  ['a need with an offer', [{ siblingId: 'b' }, { id: 'b' }], side({ a: ['oranges'] }), side({ b: ['oranges'] }), 1],
  ['an offer with a need', [{ siblingId: 'b' }, { id: 'b' }], side({ b: ['oranges'] }), side({ a: ['oranges'] }), 1],
  ['not at all for a consent', [{}], side({ a: ['accept'] }, 'consent_box'), side({ a: ['accept'] }, 'consent_box'), 0],
  [
    'for a consent if the question says so',
    [{ defaultComparator: 'MULTI_AND_POS' }],
    side({ a: ['accept'] }, 'consent_box'),
    side({ a: ['accept'] }, 'consent_box'),
    1,
  ],
  [
    'by a shared organization',
    [{ defaultComparator: 'MULTI_AND_POS' }],
    side(shared, 'profile_organization', at(7)),
    side({ a: ['you'] }, 'profile_organization', at(9)),
    1,
  ],
  [
    'by a nearby location',
    [{ defaultComparator: 'PROXIMITY_NEAR' }],
    side(shared, 'profile_location', at(7)),
    side({ a: ['you'] }, 'profile_location', at(7)),
    1,
  ],
  [
    'not by a nearby location if distance is wanted',
    [{ defaultComparator: 'PROXIMITY_FAR' }],
    side(shared, 'profile_location', at(7)),
    side({ a: ['you'] }, 'profile_location', at(7)),
    0,
  ],
  [
    "not by location if one person doesn't share theirs",
    [{ defaultComparator: 'PROXIMITY_NEAR' }],
    side(shared, 'profile_location', at(7)),
    side({ a: [] }, 'profile_location', at(7)),
    0,
  ],
])('to match two people, their answers are compared as the question defines: %s', (_name, questions, one, other, expected) => {
  const definitions = questions.map((question) => ({ id: 'a', ...question }) as CustomSignupField)
  expect(
    precision(
      compareAnswers(one, other, () => definitions),
      0,
    ),
  ).toBeCloseTo(expected)
})
