import { expect, test } from 'vitest'
import type { StoredAnswers } from '../records'
import { agreements, precision } from './match'

const answers = (values: Record<string, string[]>): StoredAnswers[] => [
  { manager: 'platform', parent: 'root', parentGroup: null, values: Object.entries(values).map(([id, each]) => ({ id, values: each })) },
]

test('an answer that one side, or who asks, keeps out of it is not compared', () => {
  const mine = answers({ sport: ['Chess'] })
  const kept = answers({ sport: ['Chess'] }).map((set) => ({
    ...set,
    values: set.values.map((each) => ({ ...each, comparator: 'NONE' as const })),
  }))
  expect([agreements(mine, mine), agreements(mine, kept), agreements(kept, mine), agreements(mine, mine, () => false)]).toMatchObject([
    [{ likeness: 1 }],
    [],
    [],
    [],
  ])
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
  expect(precision(agreements(answers(own), answers(others)), inCommon)).toBeCloseTo(expected)
})
