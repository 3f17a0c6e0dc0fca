// @vitest-environment happy-dom
import { renderHook } from '@testing-library/react'
import { beforeEach, expect, test, vi } from 'vitest'
import { ToastProvider } from '../../dsc/toast/ToastProvider'
import { useShareHelper } from './useShareHelper'

const share = vi.fn()
const writeText = vi.fn()

beforeEach(() => {
  vi.clearAllMocks()
  vi.unstubAllGlobals()
})

function openOn(device: object, shell?: object) {
  vi.stubGlobal('navigator', { userAgent: '', vendor: '', clipboard: { writeText }, ...device })
  vi.stubGlobal('Capacitor', shell)
  return renderHook(() => useShareHelper(), { wrapper: ToastProvider }).result.current.handleShareLink
}
const phone = (platform: string) => ({ isNativePlatform: () => true, getPlatform: () => platform, Plugins: { Share: { share } } })
const macSafari = { userAgent: 'Mozilla Safari/605', vendor: 'Apple Computer, Inc.' }

test('a phone names the app; an iPhone takes the link as part of the text', async () => {
  await openOn({}, phone('ios'))('https://x', 'Look', '')
  await openOn({}, phone('android'))('https://x', '', 'Title')
  expect(share.mock.calls.map(([options]) => options)).toEqual([
    { title: '', text: 'Look https://x', dialogTitle: 'Pick an app' },
    { title: 'Title', url: 'https://x', text: 'Title', dialogTitle: 'Pick an app' },
  ])
})

test.each([
  ['without a way to share', {}, 0],
  ['in Safari on a computer', { ...macSafari, share }, 0],
  ['where the browser forbids it', { canShare: () => true, share: vi.fn().mockRejectedValue(new DOMException('', 'NotAllowedError')) }, 0],
  ['after a failure', { share: share.mockRejectedValue(new Error('No')) }, 1],
])('%s the link is copied', async (_case, device, shares) => {
  await openOn(device)('https://x', 'Look', '')
  expect(share).toHaveBeenCalledTimes(shares)
  expect(writeText).toHaveBeenCalledWith('https://x')
})
