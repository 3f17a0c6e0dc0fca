import { expect, it } from 'vitest'
import { rankBefore } from './rankBefore'

const card = (url: string, rankOrder?: number) => ({ _id: url, url, rankOrder })

it.each([
  ['between two others', card('d', 9), card('b', 4), card('a', 1), 2.5],
  ['before the first one: only the server knows', card('d', 9), card('a', 1), undefined, 9],
  ['behind one without a rank', card('d', 9), card('b', 4), card('a', 0), 9],
  ['without a rank of its own', card('d'), card('a', 1), undefined, null],
])('lays a card %s', (_, moved, next, previous, rankOrder) => {
  const { variables, optimisticResponse } = rankBefore(moved, next, previous)!
  expect(variables).toEqual({ cardUrl: 'd', leftSiblingUrl: previous?.url, rightSiblingUrl: next.url })
  expect(optimisticResponse.updateCardRankOrder?.card).toMatchObject({ _id: 'd', rankOrder })
})

it('leaves a card where it lies already', () => {
  expect(rankBefore(card('a', 1), card('a', 1), undefined)).toBeUndefined()
})
