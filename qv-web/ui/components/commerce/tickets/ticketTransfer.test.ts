import { expect, test } from 'vitest'
import { getTransferState } from './ticketTransfer'

test.each([
  ['that was bought and can be transferred', 'allow_transfer', 'token', 'ben', 'ben'],
  ['that can no longer be transferred', 'remove_transfer', null, 'ben', 'ben'],
  ['that was transferred to somebody else', 'disable_transfer', null, 'cleo', 'ben'],
  ['that was received', 'remove_transfer', null, 'ben', 'anna'],
  ['that was received and still has a transfer token', 'remove_transfer', 'token', 'ben', 'anna'],
  ['that has a transfer token but belongs to somebody else', 'remove_transfer', 'token', 'cleo', 'ben'],
])('getTransferState of a ticket %s is %s', (_, expected, transferToken, owner, purchaser) => {
  expect(getTransferState({ transferToken, owner: { _id: owner }, purchaser: { _id: purchaser } }, 'ben')).toBe(expected)
})
