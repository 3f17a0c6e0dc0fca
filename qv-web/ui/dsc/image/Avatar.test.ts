import { expect, test } from 'vitest'
import { initialsOf } from './Avatar'

test.for([
  ['Noor Bakker', 'NB'],
  ['Night Choir of Green Valley', 'NV'],
  ['élodie', 'É'],
  ['  𝒜da (she)  ', '𝒜'],
  ['🎺 Brass band', 'BB'],
  ['', ''],
])('the initials of "%s" are "%s"', ([name, initials]) => {
  expect(initialsOf(name)).toBe(initials)
})
