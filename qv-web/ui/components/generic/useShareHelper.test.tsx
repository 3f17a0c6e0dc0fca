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

test('sharing a link in the phone app opens an app picker, and on iOS the link is part of the text', async () => {
  await openOn({}, phone('ios'))('https://x', 'Look', '')
  await openOn({}, phone('android'))('https://x', '', 'Title')
  expect(share.mock.calls.map(([options]) => options)).toEqual([
    { title: '', text: 'Look https://x', dialogTitle: 'Pick an app' },
    { title: 'Title', url: 'https://x', text: 'Title', dialogTitle: 'Pick an app' },
  ])
})

test.each([
  ["if the browser can't share", {}, 0],
  ['in Safari on a computer', { ...macSafari, share }, 0],
  [
    'if the browser denies permission to share',
    { canShare: () => true, share: vi.fn().mockRejectedValue(new DOMException('', 'NotAllowedError')) },
    0,
  ],
  ['if sharing fails', { share: share.mockRejectedValue(new Error('No')) }, 1],
])('the share button copies the link %s', async (_case, device, shares) => {
  await openOn(device)('https://x', 'Look', '')
  expect(share).toHaveBeenCalledTimes(shares)
  expect(writeText).toHaveBeenCalledWith('https://x')
})
