import type { ApolloClient } from '@apollo/client'
import { expect, it, vi } from 'vitest'
import { pushUtilities } from './pushUtilities'

type Listener = (event: unknown) => void
const listeners: [string, Listener][] = []
const emit = (name: string, event?: unknown) =>
  Promise.all(listeners.filter(([registered]) => registered === name).map(([, listener]) => listener(event)))

const badge = { count: 0 }
const Plugins = {
  PushNotifications: {
    requestPermissions: async () => ({ receive: 'granted' }),
    register: () => emit('registration'),
    removeAllListeners: async () => void listeners.splice(0),
    addListener: (name: string, listener: Listener) => listeners.push([name, listener]),
  },
  FCM: { getToken: async () => ({ token: 'phone' }) },
  Badge: {
    isSupported: async () => ({ isSupported: true }),
    increase: async () => badge.count++,
    set: async ({ count }: { count: number }) => {
      badge.count = count
    },
  },
}
vi.stubGlobal('Capacitor', { isNativePlatform: () => true, Plugins })

const unread = { user: { _id: 'anna' }, hasUnreadMessages: true }
const client = {
  mutate: vi.fn(async () => ({})),
  query: vi.fn(async () => ({})),
  readQuery: ({ variables }: { variables?: object }) =>
    variables
      ? { getUserMessageThreads: { threads: [{ participants: [unread] }, { participants: [{ ...unread, hasUnreadMessages: false }] }] } }
      : { unreadNotificationCount: 2 },
}
const variablesSent = () => client.mutate.mock.calls.splice(0).map((call) => (call as unknown as [{ variables: object }])[0].variables)

it('the phone app registers for push notifications once, and a tapped notification opens its link', async () => {
  const navigate = vi.fn()
  const mount = () => pushUtilities.addBackgroundPushNotificationListeners(navigate, client as unknown as ApolloClient, true)
  await mount()
  variablesSent()
  await mount()
  expect(variablesSent()).toEqual([{ token: 'phone' }])

  const tap = (data: object) => emit('pushNotificationActionPerformed', { notification: { data } })
  await tap({ id: 'n1', link: '/g/1' })
  await tap({ link: 'custom:appendQueryParam:{"params":{"showComments":"soil"}}' })
  await tap({ link: 'https://elsewhere.example' })
  expect(navigate.mock.calls).toEqual([['/g/1'], [{ search: '?showComments=soil' }], ['/notifications']])
  expect(variablesSent()).toEqual([{ read: ['n1'] }])
  await vi.waitFor(() => expect(badge.count).toBe(3))
})

it('the icon of the phone app shows the number of unread notifications and conversations', async () => {
  expect(await pushUtilities.refreshBadge(client as unknown as ApolloClient, 'anna')).toBe(true)
  expect(badge.count).toBe(3)
  expect(await pushUtilities.refreshBadge(client as unknown as ApolloClient)).toBe(false)
})
