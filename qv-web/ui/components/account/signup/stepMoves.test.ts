import { expect, it } from 'vitest'
import type { SignupState } from './signupState'
import { stepAfter } from './stepMoves'

const steps = [{}, { shouldSkipResolver: ({ isAnonymous }: SignupState) => isAnonymous }, {}, {}]
const [named, anonymous] = [false, true].map((isAnonymous) => ({ isAnonymous }) as SignupState)

it.each([
  ['from the first step', stepAfter(steps, 0, named), 1],
  ['past the name', stepAfter(steps, 0, anonymous), 2],
  ['never past the last one', stepAfter(steps, 3, named), 3],
])('moves %s', (_, index, expected) => expect(index).toBe(expected))
