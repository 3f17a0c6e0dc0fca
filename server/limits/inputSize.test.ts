import { expect, test } from 'vitest'
import { ensureInputSize } from './inputSize'

const textOf = (length: number) => 'x'.repeat(length)

test.each([
  ['updateUser', { input: { profile: { full_name: textOf(501) } } }, '500'],
  ['createCard', { input: { tags: ['a', textOf(501)] } }, '500'],
  ['addComment', { input: { body: textOf(10_001) } }, '10,000'],
  ['createCard', { input: { body: textOf(200_001) } }, '200,000'],
  ['createCard', { input: { title: textOf(500), body: textOf(200_000), date: null } }, undefined],
])('the texts in %s %j are limited to %s characters', (mutation, args, limit) => {
  if (limit) expect(() => ensureInputSize(args, mutation)).toThrow(`The limit is ${limit} characters`)
  else expect(() => ensureInputSize(args, mutation)).not.toThrow()
})
