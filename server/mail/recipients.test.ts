import { NotifyGroupsOfTarget } from 'qv-core/graphql/card/generated/mutations'
import {
  AddUserToGroup,
  BulkInviteUsersByEmail,
  CreateUser,
  GenerateTicketClaimLink,
  SendPasswordResetForEmail,
  SendSmsVerificationCode,
} from 'qv-core/graphql/user/generated/mutations'
import { beforeEach, expect, test, vi } from 'vitest'
import { setMark } from '../card/marks'
import { sendCancellation } from '../commerce/buyerEmails'
import { tickets } from '../commerce/order'
import { setStanding } from '../group/standing'
import { runAsCaller } from '../http/caller'
import { openDatabase } from '../store/database'
import { type GroupRecord, groups, users } from '../store/records'
import { ask } from '../testing/api'
import { outbox } from './delivery'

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

/** Actions that send another person an email. The keys are phrases from these emails. */
const emailActions: Record<string, () => unknown> = {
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

test.each(Object.entries(emailActions))('an active user gets the email that says "%s"', async (phrase, act) => {
  await act()
  expect(outbox.list()).toMatchObject([{ text: expect.stringContaining(phrase) }])
})

test('a user gets no emails from people they have blocked', async () => {
  setMark('block', 'ben', 'anna')
  for (const act of Object.values(emailActions)) await act()
  expect(outbox.list()).toEqual([])
})

test('a deactivated account only gets emails for its reactivation', async () => {
  users.update('ben', { accountStatus: 'inactive', closedBy: 'ben' })
  for (const act of Object.values(emailActions)) await act()
  tickets.insert({ order: 'o', product: 'p', group: 'gala', owner: 'ben', purchaser: 'ben', transferToken: null })
  sendCancellation(users.get('anna')!, gala)
  await ask(undefined, SendPasswordResetForEmail, { email: TO_BEN })
  expect(outbox.list()).toMatchObject([{ subject: 'Choose a new password' }])
})

test('many accounts together can only email 20 notifications at once to an unconfirmed address, which still gets invitations', async () => {
  users.update('ben', { isVerified: false })
  for (let index = 0; index < 25; index++) {
    const { _id } = users.insert({ type: 'normal', created: 0, profile: { full_name: 'Cleo' } })
    setStanding(gala, _id, 'admin')
    setStanding(gala, 'ben', 'requested')
    await runAsCaller('here', () => ask(_id, AddUserToGroup, { groupId: 'gala', userId: 'ben' }))
  }
  expect(outbox.count({ to: TO_BEN })).toBe(20)
  setStanding(gala, 'ben', undefined)
  await runAsCaller('school', emailActions['invites you to join']!)
  expect(outbox.count({ to: TO_BEN })).toBe(21)
})

// New accounts can send emails to any address, so their emails must not contain any text of their own.
test.each([
  ['who signed up today', 'Join a group: Somebody invites you to join a group:', { created: Date.now() }],
  ['who signed up earlier', 'Join Pills: Pills invites you to join Pills:', { created: 0 }],
  ['who is a super admin', 'Join Pills: Pills invites you to join Pills:', { created: Date.now(), isUserSuperAdmin: true }],
])('emails to strangers from a sender %s say "%s"', async (_, invitation, sender) => {
  users.update('anna', { ...sender, profile: { full_name: 'Pills' } })
  users.update('ben', { email: null })
  groups.update('gala', { profile: { full_name: 'Pills' } })
  for (const act of Object.values(emailActions)) await act()
  await ask('anna', CreateUser, { input: { email: 'cleo@example.org', username: 'Pills' } })
  const emails = outbox.list().map(({ subject, text }) => `${subject}: ${text}`)
  expect(emails.find((text) => text.startsWith('Join'))).toContain(invitation)
  expect(emails.filter((text) => text.includes('Pills'))).toHaveLength(invitation.includes('Pills') ? emails.length : 0)
})

test("at most 500 SMS a day are sent to unknown numbers, which doesn't block login codes for members", async () => {
  vi.useFakeTimers({ toFake: ['performance', 'Date'], now: Date.now() })
  users.update('ben', { phone: '+14155550123' })
  const requestCode = async (phone: string, caller: string, forLogin = false) =>
    (await runAsCaller(caller, () => ask(undefined, SendSmsVerificationCode, { input: { phone, forLogin } }))).sendSmsVerificationCode!
      .success
  let count = 0
  const flood = async () => {
    // The requests come from 20 callers, so that each of them stays below its own limit.
    while (await requestCode(`+1415666${String(count).padStart(4, '0')}`, `caller ${count % 20}`)) count++
  }
  await flood()
  // A second attempt must not pretend that an SMS was sent.
  await flood()
  expect(count).toBe(250)
  for (let hour = 0; hour < 24; hour++) {
    vi.advanceTimersByTime(3_600_000)
    await flood()
  }
  expect([count, outbox.count({ kind: 'sms' })]).toEqual([500, 500])
  expect([await requestCode('+14155550123', 'ben', true), outbox.count({ to: '+14155550123' })]).toEqual([true, 1])
  vi.useRealTimers()
})
