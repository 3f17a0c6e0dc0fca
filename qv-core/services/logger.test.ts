import { beforeEach, describe, expect, it, vi } from 'vitest'

const lines: Array<Record<string, unknown>> = []
for (const level of ['error', 'warn', 'info', 'debug'] as const)
  vi.spyOn(console, level).mockImplementation((line: string) => void lines.push(JSON.parse(line)))

beforeEach(() => {
  lines.length = 0
  vi.resetModules()
})

const SETTINGS = { service: 'quorvane', stack: 'client', env: 'production' } as const

it('the logger drops records until it has been initialized', async () => {
  const { logger, loggerInit } = await import('./logger')
  const log = logger('helpers/rest/post')
  log.error('early')
  loggerInit(SETTINGS)
  log.error('Missing token')
  expect(lines).toEqual([
    {
      level: 'error',
      message: 'Missing token',
      filename: 'helpers/rest/post',
      stack: 'client',
      service: 'quorvane',
      data: [],
      stackTrace: '',
      isNativePlatform: false,
      platform: 'web',
    },
  ])
})

describe('a log record', () => {
  const circle: Record<string, unknown> = {}
  circle.self = circle
  const error = new Error('Broken')

  it.each([
    [[error, 1, 'two'], { message: 'Broken', stackTrace: error.stack, data: [1, 'two'] }],
    [['Failed', error], { message: 'Failed', stackTrace: '', data: [{ name: 'Error', message: 'Broken', stack: error.stack }] }],
    [[{ code: 7 }], { message: { code: 7 } }],
    [[], { message: '', data: [] }],
    [[null], { message: '' }],
    [['Round', circle, 1n], { message: 'Round', data: ['[object Object]', '1'] }],
  ])('contains the message and data of %j', async (values, expected) => {
    const { logger, loggerInit } = await import('./logger')
    loggerInit(SETTINGS)
    logger('file').info(...values)
    expect(lines).toMatchObject([expected])
  })

  it('is only written if its level is high enough', async () => {
    const { logger, loggerInit } = await import('./logger')
    loggerInit({ ...SETTINGS, baseLogLevel: 'info' })
    const log = logger('file')
    log.debug('a')
    log.metrics('b')
    log.warn('c')
    expect(lines.map(({ level, message }) => [level, message])).toEqual([
      ['info', 'b'],
      ['warn', 'c'],
    ])
  })
})

it('log records and metrics are uploaded if cloud credentials are configured', async () => {
  // Uploads wait for some seconds, which the test shortens.
  const realSetTimeout = setTimeout
  vi.stubGlobal('setTimeout', (callback: () => void) => realSetTimeout(callback, 20))
  const requests: Array<[target: string, body: string]> = []
  vi.stubGlobal('fetch', async (request: Request) => {
    requests.push([request.headers.get('X-Amz-Target') ?? request.url, await request.text()])
    expect(request.headers.get('Authorization')).toContain('Credential=key/')
    return new Response('{}')
  })
  const { logger, loggerInit } = await import('./logger')
  const { initUsageMetrics, usageMetrics } = await import('./metrics')
  usageMetrics.publishCount('too-early', 1)
  loggerInit({ ...SETTINGS, awsAccessKeyId: 'key', awsSecretKey: 'secret', awsRegion: 'eu-west-1' })
  initUsageMetrics({ namespace: 'Quorvane/Client', accessKeyId: 'key', secretAccessKey: 'secret', region: 'eu-west-1' })
  logger('file').info('one')
  logger('file').info('two')
  usageMetrics.publishCount('side-menu-logout', 1, ['item'])

  await vi.waitFor(() => expect(requests).toHaveLength(5))
  const sent = new Map(requests)
  const upload = JSON.parse(sent.get('Logs_20140328.PutLogEvents')!)
  expect(upload.logGroupName).toBe('/elk/production/client')
  expect(upload.logEvents.map((event: { message: string }) => JSON.parse(event.message).message)).toEqual(['one', 'two'])
  expect(JSON.parse(sent.get('Logs_20140328.PutRetentionPolicy')!).retentionInDays).toBe(60)
  const count = new URLSearchParams(sent.get('https://monitoring.eu-west-1.amazonaws.com/'))
  expect(Object.fromEntries(count)).toMatchObject({
    Namespace: 'Quorvane/Client',
    'MetricData.member.1.MetricName': 'side-menu-logout',
    'MetricData.member.1.Dimensions.member.1.Value': 'item',
  })
})
