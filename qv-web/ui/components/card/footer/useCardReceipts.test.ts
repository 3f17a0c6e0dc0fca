// @vitest-environment happy-dom
import { renderHook } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { useCardReceipts } from './useCardReceipts'

const markRead = vi.fn(async (_options: { variables: { cardIds: string[] } }) => {})
vi.mock('qv-core/graphql/card/generated/mutations', () => ({ useMarkCardsReadForLoggedInUserMutation: () => [markRead] }))
vi.mock('qv-core/utilities/useInfiniteScrollQuery', () => ({ useOnScreen: () => true }))

test('new cards in a visible list are marked as read once, and again if the request failed', async () => {
  const { rerender } = renderHook(useCardReceipts, { initialProps: ['a'] })
  rerender(['b', 'a'])
  markRead.mockRejectedValueOnce(new Error('No network'))
  rerender(['c', 'b', 'a'])
  await vi.waitFor(() => expect(markRead).toHaveBeenCalledTimes(3))
  rerender(['d', 'c'])
  expect(markRead.mock.calls.map(([{ variables }]) => variables.cardIds.join())).toEqual(['a', 'b', 'c', 'd,c'])
})
