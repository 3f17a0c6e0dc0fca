import { beforeEach, expect, it, vi } from 'vitest'
import { filestackClient } from './filestackClient'

const config = vi.hoisted(() => ({ api_key: '' }))
vi.mock('qv-core/config/appConfig', () => ({ APP_CONFIG: { public: { filestack: config, apiUrl: 'api.example' } } }))
vi.mock('qv-core/client/sessionToken', () => ({ getSessionToken: () => 'token' }))

const reply = { status: 200, response: { url: '/files/0123456789abcdef01234567/a.png' } as object | null }
const sent: { url: string; headers: Record<string, string> }[] = []

class Request {
  upload: { onprogress?(event: { loaded: number; total: number }): void } = {}
  status = reply.status
  response = reply.response
  onload?: () => void
  open(_: string, url: string) {
    sent.push({ url, headers: {} })
  }
  setRequestHeader(name: string, value: string) {
    sent.at(-1)!.headers[name] = value
  }
  send() {
    this.upload.onprogress?.({ loaded: 300, total: 300 })
    this.onload?.()
  }
}

const file = (size: number) => new File(['x'.repeat(size)], 'a.png', { type: 'image/png' })

beforeEach(() => {
  vi.stubGlobal('XMLHttpRequest', Request)
  sent.length = 0
})

it.each([
  ['', 'https://api.example/upload?filename=a.png', { 'Content-Type': 'image/png', Authorization: 'Bearer token' }],
  ['KEY', 'https://www.filestackapi.com/api/store/S3?key=KEY&filename=a.png', { 'Content-Type': 'image/png' }],
])('with the API key "%s", files are uploaded to %s', async (key, url, headers) => {
  config.api_key = key
  expect(await filestackClient.upload(file(1))).toEqual({
    url: 'https://api.example/files/0123456789abcdef01234567/a.png',
    filename: 'a.png',
    mimetype: 'image/png',
  })
  expect(sent).toEqual([{ url, headers }])
})

it('the progress of an upload of several files is reported as one percentage', async () => {
  const onProgress = vi.fn()
  await filestackClient.multiupload([file(30), file(70)], { onProgress })
  expect(onProgress.mock.calls).toEqual([[{ totalPercent: 30 }], [{ totalPercent: 100 }]])
})

it('if one of several files is rejected, the others are uploaded', async () => {
  const onSkipped = vi.fn()
  vi.spyOn(Request.prototype, 'send').mockImplementationOnce(function (this: Request) {
    Object.assign(this, { status: 400, response: { message: 'Not a picture.' } }).onload?.()
  })
  expect(await filestackClient.multiupload([file(1), file(2)], { onSkipped })).toHaveLength(1)
  expect(onSkipped).toHaveBeenCalledWith('a.png: Not a picture.')
})

it("a failed upload reports the server's error message", async () => {
  Object.assign(reply, { status: 413, response: { message: 'The request is too large.' } })
  await expect(filestackClient.upload(file(1))).rejects.toThrow('The request is too large.')
  Object.assign(reply, { status: 502, response: null })
  await expect(filestackClient.upload(file(1))).rejects.toThrow('The upload failed. Please try again.')
})
