import { NotifyGroupsOfTarget } from 'qv-core/graphql/card/generated/mutations'
import {
  AddUserToGroup,
  BulkInviteUsersByEmail,
  GenerateTicketClaimLink,
  SendPasswordResetForEmail,
} from 'qv-core/graphql/user/generated/mutations'
import { beforeEach, expect, test } from 'vitest'
import { mark } from './card/marks'
import { callOff } from './commerce/buyerLetters'
import { tickets } from './commerce/order'
import { letters } from './delivery'
import { setStanding } from './group/standing'
import { type GroupRecord, groups, users } from './records'
import { openDatabase } from './store/database'
import { ask } from './testing'

const TO_BEN = 'ben@example.org'

let gala: GroupRecord
beforeEach(() => {
  openDatabase(':memory:')
  for (const name of ['anna', 'ben'])
    users.insert({
      ...{ _id: name, type: 'normal', accountStatus: 'active', email: `${name}@example.org`, isVerified: true, created: 0 },
      profile: { full_name: name },
    })
  gala = groups.insert({
    ...{ _id: 'gala', username: 'gala', subtype: 'event', profile: { full_name: 'Gala' }, shelf: null, created: 0, active: 0 },
    settings: { protectionLevel: 'private' },
  })
  setStanding(gala, 'anna', 'admin')
})

/** What one person does, and another one hears of by mail. */
const deeds: Record<string, () => unknown> = {
  'would like you to see this'() {
    setStanding(gala, 'ben', 'member')
    return ask('anna', NotifyGroupsOfTarget, { input: { groupIds: ['gala'], target: { collection: 'GROUP', id: 'gala' } } })
  },
  'invites you to join': () => ask('anna', BulkInviteUsersByEmail, { input: { groupId: 'gala', emailAndNames: [{ email: TO_BEN }] } }),
  'You are now a member'() {
    setStanding(gala, 'ben', 'requested')
    return ask('anna', AddUserToGroup, { groupId: 'gala', userId: 'ben' })
  },
  async 'has a ticket for you'() {
    const { _id } = tickets.insert({ order: 'o', product: 'p', group: 'gala', owner: 'anna', purchaser: 'anna', transferToken: 't' })
    await ask('anna', GenerateTicketClaimLink, { input: [{ productInstanceId: _id, transferToken: 't', email: 'Ben@example.org' }] })
  },
}

test.each(Object.entries(deeds))('a letter that says "%s" reaches its reader', async (words, write) => {
  await write()
  expect(letters.list()).toMatchObject([{ text: expect.stringContaining(words) }])
})

test('nobody gets a letter from whom he has blocked', async () => {
  mark('block', 'ben', 'anna')
  for (const write of Object.values(deeds)) await write()
  expect(letters.list()).toEqual([])
})

test('a closed account gets none but those that open it again', async () => {
  users.update('ben', { accountStatus: 'inactive', closedBy: 'ben' })
  for (const write of Object.values(deeds)) await write()
  tickets.insert({ order: 'o', product: 'p', group: 'gala', owner: 'ben', purchaser: 'ben', transferToken: null })
  callOff(users.get('anna')!, gala)
  await ask(undefined, SendPasswordResetForEmail, { email: TO_BEN })
  expect(letters.list()).toMatchObject([{ subject: 'Choose a new password' }])
})
