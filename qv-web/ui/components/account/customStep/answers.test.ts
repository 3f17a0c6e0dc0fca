import { expect, it } from 'vitest'
import { fieldKey, setCustomAnswer, toggleChoice } from './answers'

it.each([
  [{ id: 'cf_1', prompt: 'Favourite colour', index: 2 }, 'cf_1'],
  [{ prompt: 'Favourite colour', index: 2 }, 'favouriteColour2'],
])('fieldKey of the question %j is "%s"', (question, key) => expect(fieldKey(question)).toBe(key))

it('the answer to a multiple-choice question can contain several options and one custom answer', () => {
  const options = ['A', 'B']
  const steps = [
    (chosen: string[]) => toggleChoice(chosen, 'A'),
    (chosen: string[]) => toggleChoice(chosen, 'B'),
    (chosen: string[]) => setCustomAnswer(chosen, options, 'X'),
    (chosen: string[]) => setCustomAnswer(chosen, options, 'XY'),
    (chosen: string[]) => toggleChoice(chosen, 'A'),
    (chosen: string[]) => setCustomAnswer(chosen, options, ''),
  ]
  let chosen: string[] = []
  const results = steps.map((step) => {
    chosen = step(chosen)
    return chosen.join()
  })
  expect(results).toEqual(['A', 'A,B', 'A,B,X', 'A,B,XY', 'B,XY', 'B'])
})
