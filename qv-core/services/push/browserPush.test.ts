import { expect, it, vi } from 'vitest'
import { pushUtilities } from './pushUtilities'

const deleteToken = vi.fn(async () => {
  throw new TypeError('Failed to fetch')
})
vi.mock('./firebase', () => ({ loadMessaging: async () => ({ deleteToken }) }))

it('a logout without a connection ends push notifications in the browser and removes those on the screen', async () => {
  const notification = { close: vi.fn() }
  const subscription = { unsubscribe: vi.fn() }
  const registration = { getNotifications: async () => [notification], pushManager: { getSubscription: async () => subscription } }
  vi.stubGlobal('Notification', { permission: 'granted' })
  vi.stubGlobal('navigator', { serviceWorker: { getRegistration: async () => registration } })
  await pushUtilities.revokeCurrentToken()
  for (const end of [notification.close, subscription.unsubscribe, deleteToken]) expect(end).toHaveBeenCalledOnce()
})
