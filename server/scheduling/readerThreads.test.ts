import { expect, test, vi } from 'vitest'

vi.hoisted(() => {
  process.env.READERS = '2'
})
const { runInReader: askReader, hasReaders, startReaders } = await import('./readerThreads')

/** Returns the query text, or exits when told to. */
const READER = `
  import { parentPort } from 'node:worker_threads'
  parentPort.on('message', ({ query }) => (query === 'end' ? process.exit() : parentPort.postMessage(new TextEncoder().encode(query))))
  parentPort.postMessage(undefined)`

/** Each query has its own caller, so that none waits for another. */
const ask = async (query: string, variables: unknown = {}) => {
  const answer = await askReader(query, { query, variables, operationName: null, caller: 'here' })
  return answer && Buffer.from(answer).toString()
}

test('a crashed reader thread is replaced, and its query is left to the writer', async () => {
  startReaders(new URL(`data:text/javascript,${encodeURIComponent(READER)}`))
  const answered = () =>
    vi.waitFor(async () => expect(await Promise.all(['one', 'other'].map((each) => ask(each)))).toEqual(['one', 'other']), 5000)
  await answered()
  // A request that can't be cloned must not disable the reader.
  for (let reader = 0; reader < 2; reader++) await expect(ask('odd', ask)).rejects.toThrow('could not be cloned')
  await answered()
  for (let reader = 0; reader < 2; reader++) expect(await ask('end')).toBeUndefined()
  expect(hasReaders()).toBe(false)
  await answered()
})
