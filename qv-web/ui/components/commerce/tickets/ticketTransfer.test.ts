import { expect, test } from 'vitest'
import { getTransferState } from './ticketTransfer'

test.each([
  ['bought and kept', 'token', 'ben', 'ben', 'allow_transfer'],
  ['that can no longer be handed on', null, 'ben', 'ben', 'remove_transfer'],
  ['handed on', null, 'cleo', 'ben', 'disable_transfer'],
  ['received', null, 'ben', 'anna', 'remove_transfer'],
  ['received, with a token', 'token', 'ben', 'anna', 'remove_transfer'],
  ['with a token, held by somebody else', 'token', 'cleo', 'ben', 'remove_transfer'],
])('a ticket %s', (_, transferToken, owner, purchaser, expected) => {
  expect(getTransferState({ transferToken, owner: { _id: owner }, purchaser: { _id: purchaser } }, 'ben')).toBe(expected)
})
