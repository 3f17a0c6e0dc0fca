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
