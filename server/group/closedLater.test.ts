import { AddUserToGroup, RespondNotGoingToGroupEvent, UpdateGroup } from 'qv-core/graphql/user/generated/mutations'
import { beforeAll, expect, test } from 'vitest'
import { memberships, pair, users } from '../records'
import { areStrangers } from '../rights'
import { openDatabase } from '../store/database'
import { ask } from '../testing'
import { makeGroup } from './changes'

beforeAll(() => {
  openDatabase(':memory:')
  for (const _id of ['host', 'parent', 'guest', 'passerBy']) users.insert({ _id, type: 'normal', profile: { full_name: _id }, created: 0 })
  users.insert({ _id: 'child', type: 'child', guardian: 'parent', profile: { full_name: 'child' }, created: 0 })
})

test('a group that is closed later shows its children to nobody who came by himself', async () => {
  const { _id: groupId } = makeGroup(users.get('host')!, { name: 'Kites', subtype: 'event', settings: { protectionLevel: 'public' } })
  const join = (by: string, userId: string) => ask(by, AddUserToGroup, { groupId, userId })
  for (const who of ['parent', 'passerBy']) await join(who, who)
  await join('parent', 'child')
  await join('host', 'guest')
  await join('guest', 'guest')
  await ask('host', UpdateGroup, { input: { _id: groupId, settings: { protectionLevel: 'private', approvalRequired: true } } })
  const strangers = () => ['host', 'parent', 'guest', 'passerBy'].filter((who) => areStrangers(users.get(who), users.get('child')!))
  expect(memberships.get(pair(groupId, 'child'))?.standing).toBe('member')
  expect(strangers()).toEqual(['passerBy'])
  // Another answer to the event opens nothing.
  for (const who of ['guest', 'passerBy']) {
    await ask(who, RespondNotGoingToGroupEvent, { groupId, userId: who })
    await join(who, who)
  }
  expect(strangers()).toEqual(['passerBy'])
  await ask('host', AddUserToGroup, { groupId, userId: 'passerBy', remove: true })
  await join('passerBy', 'passerBy')
  await join('host', 'passerBy')
  expect(strangers()).toEqual([])
})
