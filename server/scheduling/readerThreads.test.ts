import { expect, test, vi } from 'vitest'

vi.hoisted(() => {
  process.env.READERS = '2'
})
const { runInReader, hasReaders, startReaders } = await import('./readerThreads')

/** Returns the query text, except for "exit" and "hang". */
const READER = `
  import { parentPort } from 'node:worker_threads'
  parentPort.on('message', ({ query }) => {
    if (query === 'exit') process.exit()
    while (query === 'hang');
    parentPort.postMessage(new TextEncoder().encode(query))
  })
  parentPort.postMessage(undefined)`

/** Each query has its own client, so that none waits for another. */
const send = async (query: string, variables: unknown = {}) => {
  const result = await runInReader(query, { query, variables, operationName: null, caller: 'here' })
  return result && Buffer.from(result).toString()
}

/** Waits until both readers respond. */
const expectResults = () =>
  vi.waitFor(async () => expect(await Promise.all(['one', 'other'].map((each) => send(each)))).toEqual(['one', 'other']), 5000)

test('a crashed or hanging reader thread is replaced', async () => {
  startReaders(new URL(`data:text/javascript,${encodeURIComponent(READER)}`))
  await expectResults()
  // A request that can't be cloned must not disable the reader.
  for (let reader = 0; reader < 2; reader++) await expect(send('uncloneable', send)).rejects.toThrow('could not be cloned')
  await expectResults()

  // The writer runs the query of a crashed reader.
  for (let reader = 0; reader < 2; reader++) expect(await send('exit')).toBeUndefined()
  expect(hasReaders()).toBe(false)
  await expectResults()

  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  const hanging = expect(send('hang')).rejects.toThrow('did not respond')
  await Promise.resolve()
  vi.advanceTimersByTime(30_000)
  await hanging
  vi.useRealTimers()
  await expectResults()
})
