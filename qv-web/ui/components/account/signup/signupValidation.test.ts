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
  ['a valid account', checkAccount(state()), undefined],
  ['an invalid email address', checkAccount(state({ email: 'ana@example' })), 'email'],
  [
    'a password without a special character',
    checkAccount(state({ password: 'Kingfisher9', passwordVerification: 'Kingfisher9' })),
    'password',
  ],
  ['two different passwords', checkAccount(state({ passwordVerification: 'Kingfisher-8' })), 'password'],
  ['a short username', checkAccount(state({ isAnonymous: true, username: 'ab' })), 'username'],
  ["a short username that isn't used", checkAccount(state({ username: 'ab' })), undefined],
  ['a profile with short names', checkProfile(state()), undefined],
  ['a first name of one letter', checkProfile(state({ firstName: ' A ' })), 'firstName'],
  ['no name for an anonymous user', checkProfile(state({ isAnonymous: true, firstName: '', lastName: '' })), undefined],
  ['no bio', checkProfile(state({ bio: '' })), 'bio'],
  ['a bio of 140 characters', checkProfile(state({ bio: 'x'.repeat(140) })), undefined],
  ['a bio of 141 characters', checkProfile(state({ bio: 'x'.repeat(141) })), 'bio'],
  ['no confirmation of the age', checkConsent(state({ termsOfService: true, privacyPolicy: true })), 'termsOfService'],
  ['no consent to the terms of service', checkConsent(state({ ofAge: true, privacyPolicy: true })), 'termsOfService'],
  ['no consent to the privacy policy', checkConsent(state({ ofAge: true, termsOfService: true })), 'termsOfService'],
  ['all consents', checkConsent(state({ ofAge: true, termsOfService: true, privacyPolicy: true })), undefined],
])('the sign-up is validated with %s', (_, messages, field) => expect(Object.keys(messages)[0]).toBe(field))
