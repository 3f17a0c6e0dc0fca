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
  ['a valid account', undefined, checkAccount(state())],
  ['an invalid email address', 'email', checkAccount(state({ email: 'ana@example' }))],
  [
    'a password without a special character',
    'password',
    checkAccount(state({ password: 'Kingfisher9', passwordVerification: 'Kingfisher9' })),
  ],
  ['two different passwords', 'password', checkAccount(state({ passwordVerification: 'Kingfisher-8' }))],
  ['a short username', 'username', checkAccount(state({ isAnonymous: true, username: 'ab' }))],
  ["a short username that isn't used", undefined, checkAccount(state({ username: 'ab' }))],
  ['a profile with short names', undefined, checkProfile(state())],
  ['a first name of one letter', 'firstName', checkProfile(state({ firstName: ' A ' }))],
  ['a Chinese name', undefined, checkProfile(state({ firstName: '伟', lastName: '王' }))],
  ['no name for an anonymous user', undefined, checkProfile(state({ isAnonymous: true, firstName: '', lastName: '' }))],
  ['no bio', 'bio', checkProfile(state({ bio: '' }))],
  ['a bio of 140 characters', undefined, checkProfile(state({ bio: 'x'.repeat(140) }))],
  ['a bio of 141 characters', 'bio', checkProfile(state({ bio: 'x'.repeat(141) }))],
  ['no confirmation of the age', 'termsOfService', checkConsent(state({ termsOfService: true, privacyPolicy: true }))],
  ['no consent to the terms of service', 'termsOfService', checkConsent(state({ ofAge: true, privacyPolicy: true }))],
  ['no consent to the privacy policy', 'termsOfService', checkConsent(state({ ofAge: true, termsOfService: true }))],
  ['all consents', undefined, checkConsent(state({ ofAge: true, termsOfService: true, privacyPolicy: true }))],
])('with %s, the first invalid field is %s', (_, field, messages) => expect(Object.keys(messages)[0]).toBe(field))
