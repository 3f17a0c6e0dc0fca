import { expect, test } from 'vitest'
import { cardFixture } from '../card/cardFixture'
import { getNextPost } from './nextPost'

const post = (_id: string, changes: object = {}) => cardFixture({ _id, ...changes })

test.each([
  ['one that was voted on', post('1', { loggedInUserVotes: { sentiment: false } })],
  ['one that was skipped', post('skipped')],
  ['another booth', post('1', { type: 'votegallery' })],
  ['what nobody votes on', post('1', { type: 'event' })],
])('passes over %s', (_, passed) => {
  expect(getNextPost([passed, post('next', { loggedInUserVotes: { sentiment: null } })], ['skipped'])?._id).toBe('next')
  expect(getNextPost([passed], ['skipped'])).toBeUndefined()
})
