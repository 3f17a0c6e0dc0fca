import { expect, test } from 'vitest'
import { ensureInputSize } from './inputSize'

const letters = (count: number) => 'x'.repeat(count)

test.each([
  ['updateUser', { input: { profile: { full_name: letters(501) } } }, '500'],
  ['createCard', { input: { tags: ['a', letters(501)] } }, '500'],
  ['addComment', { input: { body: letters(10_001) } }, '10,000'],
  ['createCard', { input: { body: letters(200_001) } }, '200,000'],
  ['createCard', { input: { title: letters(500), body: letters(200_000), date: null } }, undefined],
])('limits the length of texts in %s', (mutation, args, longest) => {
  if (longest) expect(() => ensureInputSize(args, mutation)).toThrow(`The limit is ${longest} characters`)
  else expect(() => ensureInputSize(args, mutation)).not.toThrow()
})
