import { NotifyGroupsOfTarget } from 'qv-core/graphql/card/generated/mutations'
import {
  AddUserToGroup,
  BulkInviteUsersByEmail,
  CreateUser,
  GenerateTicketClaimLink,
  SendPasswordResetForEmail,
} from 'qv-core/graphql/user/generated/mutations'
import { beforeEach, expect, test } from 'vitest'
import { setMark } from '../card/marks'
import { sendCancellation } from '../commerce/buyerEmails'
import { tickets } from '../commerce/order'
import { setStanding } from '../group/standing'
import { runAsCaller } from '../http/caller'
import { openDatabase } from '../store/database'
import { type GroupRecord, groups, users } from '../store/records'
import { ask } from '../testing/api'
import { outbox } from './delivery'
import { mailText, sendSms } from './sendMail'

const TO_BEN = 'ben@example.org'

let gala: GroupRecord
beforeEach(() => {
  openDatabase(':memory:')
  for (const name of ['anna', 'ben'])
    users.insert({
      _id: name,
      type: 'normal',
      accountStatus: 'active',
      email: `${name}@example.org`,
      isVerified: true,
      created: 0,
      profile: { full_name: name },
    })
  gala = groups.insert({
    _id: 'gala',
    username: 'gala',
    subtype: 'event',
    profile: { full_name: 'Gala' },
    shelf: null,
    created: 0,
    active: 0,
    settings: { protectionLevel: 'private' },
  })
  setStanding(gala, 'anna', 'admin')
})

/** Actions that send another person an email, by a phrase in it. */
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

test.each(Object.entries(deeds))('the email with "%s" is sent', async (words, write) => {
  await write()
  expect(outbox.list()).toMatchObject([{ text: expect.stringContaining(words) }])
})

test('a user gets no emails from people they have blocked', async () => {
  setMark('block', 'ben', 'anna')
  for (const write of Object.values(deeds)) await write()
  expect(outbox.list()).toEqual([])
})

test('a deactivated account only gets emails for its reactivation', async () => {
  users.update('ben', { accountStatus: 'inactive', closedBy: 'ben' })
  for (const write of Object.values(deeds)) await write()
  tickets.insert({ order: 'o', product: 'p', group: 'gala', owner: 'ben', purchaser: 'ben', transferToken: null })
  sendCancellation(users.get('anna')!, gala)
  await ask(undefined, SendPasswordResetForEmail, { email: TO_BEN })
  expect(outbox.list()).toMatchObject([{ subject: 'Choose a new password' }])
})

// New accounts can send emails to any address, so these must not contain any text by them.
test.each([
  ['who signed up today', { created: Date.now() }, 'Join a group: Somebody invites you to join a group:'],
  ['who signed up earlier', { created: 0 }, 'Join Pills: Pills invites you to join Pills:'],
  ['who is a super admin', { created: Date.now(), isUserSuperAdmin: true }, 'Join Pills: Pills invites you to join Pills:'],
])('emails to strangers from a sender %s (%s) say "%s"', async (_, writer, invitation) => {
  users.update('anna', { ...writer, profile: { full_name: 'Pills' } })
  users.update('ben', { email: null })
  groups.update('gala', { profile: { full_name: 'Pills' } })
  for (const write of Object.values(deeds)) await write()
  await ask('anna', CreateUser, { input: { email: 'cleo@example.org', username: 'Pills' } })
  const told = outbox.list().map(({ subject, text }) => `${subject}: ${text}`)
  expect(told.find((text) => text.startsWith('Join'))).toContain(invitation)
  expect(told.filter((text) => text.includes('Pills'))).toHaveLength(invitation.includes('Pills') ? told.length : 0)
})

test("a flood of text messages to unknown numbers doesn't block login codes for users", () => {
  users.update('ben', { phone: '+14155550123' })
  const sendTo = (phone: string) => sendSms('reader', phone, mailText`Your code is ${{ ours: '1234' }}.`)
  const flood = () => {
    for (let place = 0; ; place++)
      for (let time = 0; time < 50; time++) runAsCaller(`place ${place}`, () => sendTo(`+1${place * 50 + time}`))
  }
  expect(flood).toThrow('A great many text messages have been sent')
  runAsCaller('place 1', () => sendTo('+14155550123'))
  expect(outbox.count({ to: '+14155550123' })).toBe(1)
})
