import { expect, it } from 'vitest'
import { rankBefore } from './rankBefore'

const card = (url: string, rankOrder?: number) => ({ _id: url, url, rankOrder })

it.each([
  ['between two others', card('d', 9), card('b', 4), card('a', 1), 2.5],
  ['to the front, where only the server knows its new rank', card('d', 9), card('a', 1), undefined, 9],
  ['after a card without a rank', card('d', 9), card('b', 4), card('a', 0), 9],
  ['without a rank of its own', card('d'), card('a', 1), undefined, null],
])('rankBefore moves a card %s', (_, moved, next, previous, rankOrder) => {
  const { variables, optimisticResponse } = rankBefore(moved, next, previous)!
  expect(variables).toEqual({ cardUrl: 'd', leftSiblingUrl: previous?.url, rightSiblingUrl: next.url })
  expect(optimisticResponse.updateCardRankOrder?.card).toMatchObject({ _id: 'd', rankOrder })
})

it('rankBefore sends no request for a card that is already at the chosen position', () => {
  expect(rankBefore(card('a', 1), card('a', 1), undefined)).toBeUndefined()
})
