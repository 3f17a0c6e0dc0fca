// @vitest-environment happy-dom
// @vitest-environment-options { "settings": { "handleDisabledFileLoadingAsSuccess": true } }
import { act, renderHook } from '@testing-library/react'
import i18next from 'i18next'
import { tourTraits } from 'qv-core/services/onboardingTour'
import { useState } from 'react'
import { beforeEach, expect, it, vi } from 'vitest'
import { type CurrentUser, CurrentUserProvider, useCurrentUser } from './currentUser'

const config = vi.hoisted(() => ({
  userSnap: false,
  userSnapTesterEmails: ['ada@example.org'],
  userSnapOverrideSrc: 'https://widget.example/x.js',
}))
vi.mock('qv-core/config/brandedConfig', () => ({ getBrandedConfig: () => config }))

const user = (_id: string, profile: object = {}) => ({ _id, profile }) as CurrentUser

const widgets = () => document.querySelectorAll('script#usersnap-script').length

beforeEach(() => {
  document.head.innerHTML = ''
  config.userSnap = false
})

it('components below CurrentUserProvider get the current user and a function that refetches it', () => {
  expect(() => renderHook(useCurrentUser)).toThrow('useCtx must be inside a Provider with a value')
  const changeLanguage = vi.spyOn(i18next, 'changeLanguage').mockResolvedValue((() => '') as never)
  const { result } = renderHook(useCurrentUser, { wrapper: CurrentUserProvider })
  expect(result.current.currentUser).toBeUndefined()

  const reload = vi.fn()
  act(() => result.current.setRefetch(() => reload))
  act(() => result.current.setCurrentUser(user('ada', { language: 'de' })))
  result.current.refetchCurrentUser()
  expect([result.current.currentUser?._id, reload.mock.calls.length, changeLanguage.mock.calls]).toEqual(['ada', 1, [['de']]])
  act(() => result.current.setCurrentUser(null))
  expect(result.current.currentUser).toBeNull()
})

it.each<[string, (CurrentUser | null)[], string]>([
  ['is kept when its author logs in', [null, user('ada')], 'a draft'],
  ['is kept when the user record is refreshed', [user('ada'), user('ada', { full_name: 'Ada' })], 'a draft'],
  ['is cleared when its author logs out', [user('ada'), null], ''],
  ['is cleared when another user logs in', [user('ada'), user('ben')], ''],
])('a draft %s', (_title, [before, after], expected) => {
  const { result } = renderHook(() => ({ ...useCurrentUser(), draft: useState('') }), { wrapper: CurrentUserProvider })
  act(() => result.current.setCurrentUser(before))
  act(() => result.current.draft[1]('a draft'))
  act(() => result.current.setCurrentUser(after))
  expect(result.current.draft[0]).toBe(expected)
})

it.each([
  ['testers, once', false, ['ada@example.org', 'ada@example.org'], 1],
  ['nobody but testers', false, ['Ada@example.org', undefined], 0],
  ['everybody if it is enabled for all', true, ['ben@example.org'], 1],
  ['nobody without an email address', true, [undefined], 0],
])('the feedback widget is loaded for %s', (_title, forAll, emails, expected) => {
  config.userSnap = forAll
  const { result } = renderHook(useCurrentUser, { wrapper: CurrentUserProvider })
  for (const email of emails) act(() => result.current.setCurrentUser(user('x', { email })))
  expect(widgets()).toBe(expected)
})

it.each([
  [478, 'mobile', false, true],
  [479, 'mobile', true, false],
  [991, 'mobile', true, false],
  [992, 'desktop', false, false],
])('for the onboarding tour, a window that is %d pixels wide counts as %s', (width, deviceType, isTablet, isMobile) => {
  expect(tourTraits(user('x'), width)).toMatchObject({ deviceType, isTablet, isMobile, isDesktop: deviceType === 'desktop' })
})
