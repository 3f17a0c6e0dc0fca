import { expect, it } from 'vitest'
import { createSignupState } from './signupState'

const start = (profile?: object, more: object = {}) =>
  createSignupState({ person: profile && { _id: 'u1', profile }, language: 'en', ...more })

it.each([
  ['a visitor', start(), { mode: 'phone', email: '' }],
  ['an email address in the link', start(undefined, { email: 'a@b.org' }), { mode: 'email', email: 'a@b.org' }],
  ['a sign-up method in the link', start(undefined, { mode: 'email' }), { mode: 'email' }],
  ['a prepared account', start({ email: 'a@b.org', full_name: 'Ana Maria Silva' }), { mode: 'email', firstName: 'Ana', lastName: 'Maria' }],
  ['first and last name', start({ first_name: 'Ana', last_name: 'Silva' }), { firstName: 'Ana', lastName: 'Silva' }],
  ['a birthday', start({ birthday: '02/29/2004' }), { birthday: '02/29/2004' }],
  ["a birthday that doesn't exist", start({ birthday: '02/30/2004' }), { birthday: '' }],
  ['a birthday in another format', start({ birthday: '2004-02-29' }), { birthday: '' }],
])('the sign-up starts with the values that are already known from %s', (_, state, known) => expect(state).toMatchObject(known))
