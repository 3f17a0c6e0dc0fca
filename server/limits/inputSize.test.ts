import { expect, test } from 'vitest'
import { ensureInputSize } from './inputSize'

const textOf = (length: number) => 'x'.repeat(length)

test.each([
  ['updateUser', '500', { input: { profile: { full_name: textOf(501) } } }],
  ['createCard', '500', { input: { tags: ['a', textOf(501)] } }],
  ['addComment', '10,000', { input: { body: textOf(10_001) } }],
  ['createCard', '200,000', { input: { body: textOf(200_001) } }],
])('%s rejects a text of more than %s characters', (mutation, limit, args) => {
  expect(() => ensureInputSize(args, mutation)).toThrow(`The limit is ${limit} characters`)
})

test('the title and the body of a card can be as long as their limits', () => {
  const input = { title: textOf(500), body: textOf(200_000), date: null }
  expect(() => ensureInputSize({ input }, 'createCard')).not.toThrow()
})
