// @vitest-environment happy-dom
import { expect, it } from 'vitest'
import { newUserInput, type SignupTarget } from './newUserInput'
import { createSignupState, type SignupState } from './signupState'

const input = (changes: Partial<SignupState>, target: object = {}) =>
  newUserInput(
    { ...createSignupState({ language: 'en' }), email: 'a@b.org', password: 'Kingfisher-9', phone: '+15550100', ...changes },
    target as SignupTarget,
  )

it('a sign-up sends either an email address and a password, or a phone number, never both', () => {
  const byEmail = input({ mode: 'email' }).input
  expect([byEmail.email, byEmail.password, byEmail.useSMS, byEmail.profile?.phone]).toEqual([
    'a@b.org',
    'Kingfisher-9',
    undefined,
    undefined,
  ])
  const byPhone = input({ mode: 'phone' }).input
  expect([byPhone.email, byPhone.password, byPhone.useSMS, byPhone.profile?.phone]).toEqual([undefined, undefined, true, '+15550100'])
})

it('an anonymous sign-up sends no name, bio or birthday, even if they were typed before', () => {
  const typed = { firstName: 'Yasmin', lastName: 'Halabi', bio: 'Born in Aleppo', birthday: '01/02/1990' }
  expect(input(typed).input.profile).toMatchObject(typed)
  expect(JSON.stringify(input({ ...typed, isAnonymous: true, username: 'NightHeron' }))).not.toMatch(/yasmin|halabi|aleppo|1990/i)
})

it('a sign-up identifies the group by its code, or by its id if it has no code', () => {
  const coded = input({}, { membershipGroup: { _id: 'g1', settings: { shortCode: 'RIVER' } } }).input
  expect([coded.membership?.shortCode, coded.groupID]).toEqual(['RIVER', undefined])
  const uncoded = input({}, { membershipGroup: { _id: 'g1', settings: { shortCode: '' } } }).input
  expect([uncoded.membership?.shortCode, uncoded.groupID]).toEqual([null, 'g1'])
})

it('a sign-up claims a prepared account only if the claim token and the email address are both known', () => {
  const { claimInput, claimTicketInput } = input({}, { claimToken: 't', ticketId: 'x' })
  expect([claimInput, claimTicketInput]).toEqual([{ token: 't', email: 'a@b.org' }, undefined])
  expect(input({ email: '' }, { claimToken: 't' }).claimInput).toBeUndefined()
})
