import { expect, test } from 'vitest'
import { cardFixture } from '../card/cardFixture'
import { getNextPost } from './nextPost'

const post = (_id: string, changes: object = {}) => cardFixture({ _id, ...changes })

test.each([
  ['a post that the viewer has voted on', post('1', { loggedInUserVotes: { sentiment: false } })],
  ['a post that was skipped before', post('skipped')],
  ['another voting booth', post('1', { type: 'votegallery' })],
  ["a post that can't be voted on", post('1', { type: 'event' })],
])('the vote booth skips %s', (_, passed) => {
  expect(getNextPost([passed, post('next', { loggedInUserVotes: { sentiment: null } })], ['skipped'])?._id).toBe('next')
  expect(getNextPost([passed], ['skipped'])).toBeUndefined()
})
