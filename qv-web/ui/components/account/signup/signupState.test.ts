import { expect, it } from 'vitest'
import { createSignupState } from './signupState'

const start = (profile?: object, more: object = {}) =>
  createSignupState({ person: profile && { _id: 'u1', profile }, language: 'en', ...more })

it.each([
  ['a visitor', start(), { mode: 'phone', email: '' }],
  ['an address in the link', start(undefined, { email: 'a@b.org' }), { mode: 'email', email: 'a@b.org' }],
  ['a form in the link', start(undefined, { mode: 'email' }), { mode: 'email' }],
  ['a prepared account', start({ email: 'a@b.org', full_name: 'Ana Maria Silva' }), { mode: 'email', firstName: 'Ana', lastName: 'Maria' }],
  ['two names', start({ first_name: 'Ana', last_name: 'Silva' }), { firstName: 'Ana', lastName: 'Silva' }],
  ['a birthday', start({ birthday: '02/29/2004' }), { birthday: '02/29/2004' }],
  ['a day that never was', start({ birthday: '02/30/2004' }), { birthday: '' }],
  ['a birthday written otherwise', start({ birthday: '2004-02-29' }), { birthday: '' }],
])('begins with what is known: %s', (_, state, known) => expect(state).toMatchObject(known))
