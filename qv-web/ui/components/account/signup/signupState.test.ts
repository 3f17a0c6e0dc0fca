import { expect, it } from 'vitest'
import type { SignupQuestion } from './questionPages'
import { createSignupState, type SignupState, withAnswer } from './signupState'

const start = (profile?: object, more: object = {}) =>
  createSignupState({ person: profile && { _id: 'u1', profile }, language: 'en', ...more })

it.each([
  ['a visitor', { mode: 'phone', email: '' }, start()],
  ['an email address in the link', { mode: 'email', email: 'a@b.org' }, start(undefined, { email: 'a@b.org' })],
  ['a sign-up method in the link', { mode: 'email' }, start(undefined, { mode: 'email' })],
  ['a prepared account', { mode: 'email', firstName: 'Ana', lastName: 'Maria' }, start({ email: 'a@b.org', full_name: 'Ana Maria Silva' })],
  ['a profile with first and last name', { firstName: 'Ana', lastName: 'Silva' }, start({ first_name: 'Ana', last_name: 'Silva' })],
  ['a profile with a birthday', { birthday: '02/29/2004' }, start({ birthday: '02/29/2004' })],
  ["a profile with a birthday that doesn't exist", { birthday: '' }, start({ birthday: '02/30/2004' })],
  ['a profile with a birthday in another format', { birthday: '' }, start({ birthday: '2004-02-29' })],
])('for %s, the sign-up starts with %j', (_, known, state) => expect(state).toMatchObject(known))

it("a location that is no longer shared with any group isn't kept for the profile", () => {
  const answer = (state: SignupState, key: string, value: string[]) =>
    withAnswer(state, key, { value, question: { type: 'profile_location' } as SignupQuestion })
  const location = { formatted_address: 'Mill Lane 5, Rotterdam', location: { latitude: 52, longitude: 4 } }
  const shared = answer(answer({ ...start(), location, country: 'NL' }, 'group', ['me']), 'parent group', ['me'])
  const sharedOnce = answer(shared, 'group', [])
  expect(sharedOnce).toMatchObject({ location, country: 'NL' })
  expect(answer(sharedOnce, 'parent group', [])).toMatchObject({ location: null, country: '' })
})
