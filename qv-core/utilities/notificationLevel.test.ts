import { expect, it } from 'vitest'
import { getNotificationLevel, getTargetTypeForAction } from './notificationLevel'

const __typename = 'NotificationStream' as const
const streams = [
  { __typename, _id: 'muted', level: 'OFF' as const, collection: null, expiry: null },
  { __typename, _id: 'expired', level: 'OFF' as const, collection: null, expiry: '2020-01-01T00:00:00.000Z' },
  { __typename, _id: 'unset', level: null, collection: null, expiry: null },
]
const channels = [{ __typename: 'NotificationChannel' as const, type: 'PUSH' as const, level: 'ON' as const, streams }]
const settings = [{ __typename: 'NotificationSettings' as const, type: 'newMessage' as const, channels }]

it.each([
  ['newMessage', 'PUSH', undefined, 'ON'],
  ['newMessage', 'PUSH', 'muted', 'OFF'],
  ['newMessage', 'PUSH', 'expired', 'ON'],
  ['newMessage', 'PUSH', 'unset', 'ON'],
  ['newMessage', 'PUSH', 'other', 'ON'],
  ['newMessage', 'PUBSUB', 'muted', null],
  ['voteAdded', 'PUSH', 'muted', null],
  [undefined, 'PUSH', 'muted', null],
])('the level of "%s" notifications by %s about the record "%s" is %s', (action, channel, target, level) =>
  expect(getNotificationLevel(settings, action, channel, target)).toBe(level),
)

it.each([
  ['groupInviteRequest', 'GROUP'],
  ['newMessage', 'MESSAGE_THREAD'],
  ['missedPledgeCommitment', 'GROUP'],
  ['newApplication', undefined],
])('"%s" notifications are about a target of the type %s', (action, target) => expect(getTargetTypeForAction(action)).toBe(target))
