import type { IncomingMessage } from 'node:http'
import { afterEach, expect, test } from 'vitest'
import { settings } from '../settings'
import { callerOf } from './caller'

afterEach(() => {
  settings.proxies = 0
})

test.each([
  [0, '203.0.113.9', undefined, '203.0.113.9'],
  [0, '::ffff:203.0.113.9', '198.51.100.1', '203.0.113.9'],
  [1, '127.0.0.1', 'made up, 198.51.100.1', '198.51.100.1'],
  [2, '127.0.0.1', 'made up, 198.51.100.1, 10.0.0.3', '198.51.100.1'],
  [1, '127.0.0.1', undefined, '127.0.0.1'],
  [0, '2001:db8:1:2:3:4:5:6', undefined, '2001:db8:1:2'],
  [0, '2001:db8::7', undefined, '2001:db8:0:0'],
  [0, undefined, undefined, 'disconnected'],
])('with %i trusted proxies, a connection from %s with X-Forwarded-For %s counts as %s', (proxies, remoteAddress, forwarded, caller) => {
  settings.proxies = proxies
  expect(callerOf({ headers: { 'x-forwarded-for': forwarded }, socket: { remoteAddress } } as unknown as IncomingMessage)).toBe(caller)
})
