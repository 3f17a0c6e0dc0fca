import { expect, test } from 'vitest'
import { getTransferState } from './ticketTransfer'

test.each([
  ['that was bought and can be transferred', 'token', 'ben', 'ben', 'allow_transfer'],
  ['that can no longer be transferred', null, 'ben', 'ben', 'remove_transfer'],
  ['that was transferred to somebody else', null, 'cleo', 'ben', 'disable_transfer'],
  ['that was received', null, 'ben', 'anna', 'remove_transfer'],
  ['that was received and still has a transfer token', 'token', 'ben', 'anna', 'remove_transfer'],
  ['that has a transfer token but belongs to somebody else', 'token', 'cleo', 'ben', 'remove_transfer'],
])('getTransferState of a ticket %s', (_, transferToken, owner, purchaser, expected) => {
  expect(getTransferState({ transferToken, owner: { _id: owner }, purchaser: { _id: purchaser } }, 'ben')).toBe(expected)
})
