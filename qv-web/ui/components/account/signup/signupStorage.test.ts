// @vitest-environment happy-dom
import { setSessionToken } from 'qv-core/client/sessionToken'
import { expect, test } from 'vitest'
import { createSignupState } from './signupState'
import { loadSignupAnswers, saveSignupAnswers } from './signupStorage'

const logIn = (userId: string) => setSessionToken(btoa(JSON.stringify({ userId })))

test("a member's answers are kept when their session expires, but aren't shown to the next user", () => {
  logIn('anna')
  saveSignupAnswers('/signup', { ...createSignupState({ language: 'en' }), bio: 'Singer with asthma' })
  logIn('bert')
  expect(loadSignupAnswers('/signup')).toEqual({})
  logIn('anna')
  expect(loadSignupAnswers('/signup')).toMatchObject({ bio: 'Singer with asthma' })
})
