import type { IncomingMessage } from 'node:http'
import { expect, test } from 'vitest'
import { ensureLocal } from './serverPage'

test.each<[Record<string, string | undefined>, boolean]>([
  [{}, true],
  [{ host: '127.0.0.1:4000', origin: 'http://localhost:4000' }, true],
  [{ host: '[::1]:4000', remoteAddress: '::1' }, true],
  [{ remoteAddress: '203.0.113.9' }, false],
  [{ 'x-forwarded-for': '203.0.113.9' }, false],
  [{ 'x-real-ip': '127.0.0.1' }, false],
  [{ via: '1.1 proxy' }, false],
  [{ httpVersion: '1.0' }, false],
  [{ host: 'river.example' }, false],
  [{ host: 'localhost.river.example' }, false],
  [{ host: undefined }, false],
  [{ origin: 'https://river.example' }, false],
  [{ origin: 'null' }, false],
])(
  'a page for the operator can be opened by a request with %o: %s',
  ({ remoteAddress = '::ffff:127.0.0.1', httpVersion = '1.1', ...headers }, isAllowed) => {
    const request = { httpVersion, socket: { remoteAddress }, headers: { host: 'localhost:4000', ...headers } }
    const check = () => ensureLocal(request as unknown as IncomingMessage)
    if (isAllowed) check()
    else expect(check).toThrow('on the server itself')
  },
)
