import type { MessageThreadFragment } from 'qv-core/graphql/message/generated/fragments'
import { expect, it } from 'vitest'
import { getThreadActions } from './threadActions'

const people = (...ids: string[]) => ({ participants: ids.map((_id) => ({ user: { _id } })) })
const group = { _id: 'bakers' }

it.each<[string, object, string]>([
  ['two people', { ...people('noor', 'ben'), threadType: 'DIRECT_MESSAGE' }, 'snooze addQuickLink delete'],
  ['several people', { ...people('noor', 'ben', 'ada'), isOpenToJoin: true }, 'snooze addQuickLink invite leave delete'],
  [
    'several people that has a name',
    { ...people('noor', 'ben', 'ada'), displayName: 'Bread', isOpenToJoin: true },
    'edit snooze addQuickLink invite leave delete',
  ],
  ['a group', { ...people('noor', 'ben', 'ada'), displayName: 'Bakers', group, isOpenToJoin: true }, 'snooze addQuickLink invite leave'],
  ['a closed group', { ...people('noor', 'ben', 'ada'), group, isOpenToJoin: false }, 'snooze addQuickLink leave'],
])('the menu of a conversation of %s', (_, thread, actions) =>
  expect(getThreadActions(thread as MessageThreadFragment, 'noor', false).join(' ')).toBe(actions),
)

it('the menu of a muted conversation among the quick links offers to unmute and to remove it', () => {
  const thread = { ...people('noor', 'ben'), threadType: 'DIRECT_MESSAGE', currentUserNotificationLevel: 'OFF' }
  expect(getThreadActions(thread as MessageThreadFragment, 'noor', true)).toEqual(['unsnooze', 'removeQuickLink', 'delete'])
})
