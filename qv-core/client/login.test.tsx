// @vitest-environment happy-dom
import { renderHook, waitFor } from '@testing-library/react'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { loginWithPassword, refreshJwt, smsLogin } from './login'
import { serverUrl, socketUrl, UrlHelper } from './serverUrl'
import { useSessionToken } from './useSessionToken'

const config = vi.hoisted(() => ({ apiUrl: 'localhost:4000' }))
vi.mock('qv-core/config/appConfig', () => ({ APP_CONFIG: { public: config } }))

const request = vi.fn<typeof fetch>()
const reply = (status: number, body: object) => request.mockImplementation(async () => Response.json(body, { status }))
const sent = () => request.mock.calls.map(([url, init]) => [url, JSON.parse(String(init?.body))])

beforeEach(() => {
  config.apiUrl = 'localhost:4000'
  localStorage.clear()
  request.mockReset()
  reply(200, { token: 'new' })
  vi.stubGlobal('fetch', request)
})

it.each([
  ['/graphql', { rootUrl: 'api.example', secure: true }, 'https://api.example/graphql'],
  ['/graphql', { rootUrl: 'localhost:4000', secure: true }, 'http://localhost:4000/graphql'],
  ['x', { rootUrl: 'localhost.example', secure: true }, 'https://localhost.example/x'],
  ['///a/b', { rootUrl: 'HTTPS://api.example/' }, 'HTTPS://api.example/a/b'],
  ['a', { rootUrl: 'localhost:1', replaceLocalhost: true }, 'http://127.0.0.1:1/a'],
])('the URL of the path %s with the options %j is %s', (path, options, url) => {
  expect(UrlHelper.absoluteUrl(path, options)).toBe(url)
})

it.each([
  ['localhost:4000', 'http://localhost:4000/graphql', 'ws://localhost:4000/graphql'],
  ['api.example', 'https://api.example/graphql', 'wss://api.example/graphql'],
  // The server that also served the page, possibly over plain HTTP.
  [location.host, `http://${location.host}/graphql`, `ws://${location.host}/graphql`],
])('the API on %s has the URLs %s and %s', (apiUrl, url, socket) => {
  config.apiUrl = apiUrl
  expect([serverUrl('graphql'), socketUrl()]).toEqual([url, socket])
})

describe('logging in', () => {
  it('sends the credentials', async () => {
    expect(await loginWithPassword('ada@example.org', 'secret')).toEqual([200, { token: 'new' }])
    await smsLogin.verifyCode({ phone: '+1', alreadyVerified: true })
    await refreshJwt('old')
    expect(sent()).toEqual([
      ['http://localhost:4000/api/login', { email: 'ada@example.org', password: 'secret' }],
      ['http://localhost:4000/api/login/sms', { phone: '+1', alreadyVerified: true }],
      ['http://localhost:4000/api/login/refresh', {}],
    ])
    expect(request.mock.lastCall![1]!.headers).toMatchObject({ Authorization: 'Bearer old' })
  })

  it('sends nothing when a credential is missing', async () => {
    expect([
      await loginWithPassword('ada@example.org', ''),
      await smsLogin.sendCode(''),
      await smsLogin.verifyCode({ phone: '+1' }),
    ]).toEqual([undefined, undefined, undefined])
    expect(request).not.toHaveBeenCalled()
  })
})

describe('a token of the legacy client', () => {
  it.each([
    ['is exchanged', { qvbLoginToken: 'legacy' }, 200, { token: 'new', migratedUser: true }, { jwt: 'new' }],
    [
      'is kept for a retry if the exchange fails',
      { qvbLoginToken: 'legacy' },
      401,
      { token: null, migratedUser: true },
      { qvbLoginToken: 'legacy' },
    ],
    [
      'does not replace a newer token',
      { qvbLoginToken: 'legacy', jwt: 'mine' },
      200,
      { token: 'mine', migratedUser: false },
      { jwt: 'mine' },
    ],
  ])('%s', async (_title, stored, status, expected, left) => {
    for (const [key, token] of Object.entries(stored)) localStorage.setItem(key, token)
    reply(status, status === 200 ? { token: 'new' } : { message: 'no' })
    const { result } = renderHook(() => useSessionToken())
    expect(result.current.migratingUser).toBe(expected.migratedUser)
    await waitFor(() => expect(result.current).toEqual({ ...expected, migratingUser: false }))
    expect(Object.fromEntries(Object.entries(localStorage))).toMatchObject(left)
  })
})

it.each([
  ['is renewed after a week', 8, 'new'],
  ['is not renewed earlier', 6, undefined],
])('the token of a user who comes back %s', async (_title, days, renewed) => {
  vi.stubGlobal('requestIdleCallback', (callback: () => void) => callback())
  const token = `${btoa(JSON.stringify({ userId: 'ada', issued: Date.now() - days * 24 * 60 * 60 * 1000 }))}.signature`
  localStorage.setItem('jwt', token)
  renderHook(() => useSessionToken())
  await waitFor(() => expect(localStorage.getItem('jwt')).toBe(renewed ?? token))
  expect(request).toHaveBeenCalledTimes(renewed ? 1 : 0)
})
