import i18next from 'i18next'
import { expect, it, vi } from 'vitest'
import { createSignupState, type SignupState } from './signupState'
import { checkAccount, checkConsent, checkProfile } from './signupValidation'

vi.mock('qv-core/config/brandedConfig', () => ({ getBrandedConfig: () => ({ termsOfService: '/terms', privacyPolicy: '/privacy' }) }))
await i18next.init({ lng: 'en', showSupportNotice: false })

const state = (changes: Partial<SignupState> = {}): SignupState => ({
  ...createSignupState({ language: 'en', mode: 'email' }),
  email: 'Ana@Example.org',
  password: 'Kingfisher-9',
  passwordVerification: 'Kingfisher-9',
  firstName: 'Al',
  lastName: 'Ba',
  bio: 'Hey',
  ...changes,
})

it.each([
  ['a good account', checkAccount(state()), undefined],
  ['no address', checkAccount(state({ email: 'ana@example' })), 'email'],
  ['a password without a sign', checkAccount(state({ password: 'Kingfisher9', passwordVerification: 'Kingfisher9' })), 'password'],
  ['two passwords', checkAccount(state({ passwordVerification: 'Kingfisher-8' })), 'password'],
  ['a short username', checkAccount(state({ isAnonymous: true, username: 'ab' })), 'username'],
  ['an unused username', checkAccount(state({ username: 'ab' })), undefined],
  ['short names', checkProfile(state()), undefined],
  ['an initial', checkProfile(state({ firstName: ' A ' })), 'firstName'],
  ['no name of somebody anonymous', checkProfile(state({ isAnonymous: true, firstName: '', lastName: '' })), undefined],
  ['nothing about the person', checkProfile(state({ bio: '' })), 'bio'],
  ['140 letters', checkProfile(state({ bio: 'x'.repeat(140) })), undefined],
  ['141 letters', checkProfile(state({ bio: 'x'.repeat(141) })), 'bio'],
  ['no consent to the age', checkConsent(state({ termsOfService: true, privacyPolicy: true })), 'termsOfService'],
  ['no consent to the terms', checkConsent(state({ ofAge: true, privacyPolicy: true })), 'termsOfService'],
  ['no consent to the policy', checkConsent(state({ ofAge: true, termsOfService: true })), 'termsOfService'],
  ['every consent', checkConsent(state({ ofAge: true, termsOfService: true, privacyPolicy: true })), undefined],
])('looks at %s', (_, messages, fault) => expect(Object.keys(messages)[0]).toBe(fault))
