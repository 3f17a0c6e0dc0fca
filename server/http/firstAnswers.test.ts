import { expect, it } from 'vitest'
import { FirstAnswers } from './firstAnswers'

it('answers a second try with what the first has made, each person by himself, and lets refused ones try again', async () => {
  const answers = new FirstAnswers()
  let made = 0
  const make = async () => ({ data: { made: ++made } })
  const ask = async (user: string | undefined, key?: string) => (await answers.find(user, key, make)).data?.made

  expect(await Promise.all([ask('ada', 'k'), ask('ada', 'k')])).toEqual([1, 1])
  expect(await ask('ada', 'k')).toBe(1)
  expect([await ask('ben', 'k'), await ask('ada', 'other'), await ask('ada'), await ask(undefined, 'k')]).toEqual([2, 3, 4, 5])

  const refused = { errors: [] }
  expect(await answers.find('ada', 'late', async () => refused)).toBe(refused)
  expect(await ask('ada', 'late')).toBe(6)
})

it('keeps no more than one can need, and of that the newest', async () => {
  const answers = new FirstAnswers()
  let made = 0
  const make = async () => ({ data: { made: ++made, letters: 'x'.repeat(300_000) } })
  for (const key of ['first', 'second', 'third', 'fourth']) await answers.find('ada', key, make)
  expect([(await answers.find('ada', 'fourth', make)).data?.made, (await answers.find('ada', 'first', make)).data?.made]).toEqual([4, 5])
})
