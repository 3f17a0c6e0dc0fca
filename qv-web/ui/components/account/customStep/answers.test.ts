import { expect, it } from 'vitest'
import { fieldKey } from './answers'

it.each([
  [{ id: 'cf_1', prompt: 'Favourite colour', index: 2 }, 'cf_1'],
  [{ prompt: 'Favourite colour', index: 2 }, 'favouriteColour2'],
])('fieldKey of the question %j is "%s"', (question, key) => expect(fieldKey(question)).toBe(key))
