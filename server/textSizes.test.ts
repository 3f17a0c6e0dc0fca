import { expect, test } from 'vitest'
import { demandSizes } from './textSizes'

const letters = (count: number) => 'x'.repeat(count)

test.each([
  ['updateUser', { input: { profile: { full_name: letters(501) } } }, '500'],
  ['createCard', { input: { tags: ['a', letters(501)] } }, '500'],
  ['addComment', { input: { body: letters(10_001) } }, '10,000'],
  ['createCard', { input: { body: letters(200_001) } }, '200,000'],
  ['createCard', { input: { title: letters(500), body: letters(200_000), date: null } }, undefined],
])('%s takes what somebody may write', (mutation, args, longest) => {
  if (longest) expect(() => demandSizes(args, mutation)).toThrow(`may have ${longest} letters`)
  else expect(() => demandSizes(args, mutation)).not.toThrow()
})
