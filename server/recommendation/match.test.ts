import type { CustomFieldType, CustomSignupField } from 'qv-core/graphql/generated/schemaTypes'
import { expect, test } from 'vitest'
import { agreements, type Comparable, precision } from './match'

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

test('the same answer to somebody else is not compared', () => {
  const asker = (parentGroup: string) => ({
    customFields: side({ sport: ['Chess'] }).customFields!.map((set) => ({ ...set, manager: 'group' as const, parentGroup })),
  })
  const found = [asker('hikers'), asker('singers'), side({ sport: ['Chess'] })].map((other) => agreements(asker('hikers'), other))
  expect(found.map(({ length }) => length)).toEqual([1, 0, 0])
})

test('an answer that was kept out of it is not compared until who asks wants it', () => {
  const mine = side({ sport: ['Chess'] })
  const kept = { customFields: mine.customFields?.map((set) => ({ ...set, values: [{ ...set.values[0], comparator: 'NONE' as const }] })) }
  const wanted = [{ id: 'sport', defaultComparator: 'MULTI_AND_POS' } as CustomSignupField]
  const found = [agreements(mine, mine), agreements(mine, kept), agreements(kept, mine), agreements(kept, kept, () => wanted)]
  expect(found.map(({ length }) => length)).toEqual([1, 0, 0, 1])
})

test.each<[string, Record<string, string[]>, Record<string, string[]>, number, number]>([
  ['nothing known', {}, {}, 0, 0],
  ['the same answer', { sport: ['Climbing'] }, { sport: ['climbing '] }, 0, 1],
  ['another answer', { sport: ['Climbing'] }, { sport: ['Chess'] }, 0, 0],
  ['half of the answers', { sport: ['Climbing', 'Chess'] }, { sport: ['Chess'] }, 0, 0.5],
  ['another question', { sport: ['Chess'] }, { food: ['Chess'] }, 0, 0],
  ['one group in common', {}, {}, 1, 0.25],
  ['both', { sport: ['Climbing', 'Chess'] }, { sport: ['Chess'] }, 1, 0.625],
])('%s', (_name, own, others, inCommon, expected) => {
  expect(precision(agreements(side(own), side(others)), inCommon)).toBeCloseTo(expected)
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
  ['without what has no weight', [{ weight: 0 }], side({ a: ['x'] }), side({ a: ['x'] }), 0],
  ['a need with an offer', [{ siblingId: 'b' }, { id: 'b' }], side({ a: ['oranges'] }), side({ b: ['oranges'] }), 1],
  ['an offer with a need', [{ siblingId: 'b' }, { id: 'b' }], side({ b: ['oranges'] }), side({ a: ['oranges'] }), 1],
  ['a consent nobody wants compared', [{}], side({ a: ['accept'] }, 'consent_box'), side({ a: ['accept'] }, 'consent_box'), 0],
  [
    'a consent that is to be compared',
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
    'near',
    [{ defaultComparator: 'PROXIMITY_NEAR' }],
    side(shared, 'profile_location', at(7)),
    side({ a: ['you'] }, 'profile_location', at(7)),
    1,
  ],
  [
    'far',
    [{ defaultComparator: 'PROXIMITY_FAR' }],
    side(shared, 'profile_location', at(7)),
    side({ a: ['you'] }, 'profile_location', at(7)),
    0,
  ],
  [
    'nobody who keeps his place to himself',
    [{ defaultComparator: 'PROXIMITY_NEAR' }],
    side(shared, 'profile_location', at(7)),
    side({ a: [] }, 'profile_location', at(7)),
    0,
  ],
])('people are matched as who asks has chosen: %s', (_name, questions, one, other, expected) => {
  const asked = questions.map((question) => ({ id: 'a', ...question }) as CustomSignupField)
  expect(
    precision(
      agreements(one, other, () => asked),
      0,
    ),
  ).toBeCloseTo(expected)
})
