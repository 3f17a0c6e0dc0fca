import type { MessageThreadFragment } from 'qv-core/graphql/message/generated/fragments'
import { expect, it } from 'vitest'
import { getThreadActions } from './threadActions'

const people = (...ids: string[]) => ({ participants: ids.map((_id) => ({ user: { _id } })) })
const group = { _id: 'bakers' }

it.each<[string, string, object]>([
  ['two people', 'snooze quickLink delete', { ...people('noor', 'ben'), threadType: 'DIRECT_MESSAGE' }],
  ['several people', 'snooze quickLink invite leave delete', { ...people('noor', 'ben', 'ada'), isOpenToJoin: true }],
  [
    'several people that has a name',
    'edit snooze quickLink invite leave delete',
    { ...people('noor', 'ben', 'ada'), displayName: 'Bread', isOpenToJoin: true },
  ],
  ['a group', 'snooze quickLink invite leave', { ...people('noor', 'ben', 'ada'), displayName: 'Bakers', group, isOpenToJoin: true }],
  ['a closed group', 'snooze quickLink leave', { ...people('noor', 'ben', 'ada'), group, isOpenToJoin: false }],
])('the menu of a conversation of %s has the actions "%s"', (_, actions, thread) =>
  expect(getThreadActions(thread as MessageThreadFragment, 'noor').join(' ')).toBe(actions),
)

it('a muted conversation can be unmuted', () => {
  const thread = { ...people('noor', 'ben'), threadType: 'DIRECT_MESSAGE', currentUserNotificationLevel: 'OFF' }
  expect(getThreadActions(thread as MessageThreadFragment, 'noor')).toEqual(['unsnooze', 'quickLink', 'delete'])
})
