import { expect, it } from 'vitest'
import { nextStep } from './nextStep'
import type { SignupState } from './signupState'

const steps = [{}, { shouldSkipResolver: ({ isAnonymous }: SignupState) => isAnonymous }, {}, {}]
const [named, anonymous] = [false, true].map((isAnonymous) => ({ isAnonymous }) as SignupState)

it.each([
  ['from the first step', nextStep(steps, 0, named), 1],
  ['past the name', nextStep(steps, 0, anonymous), 2],
  ['never past the last one', nextStep(steps, 3, named), 3],
])('moves %s', (_, index, expected) => expect(index).toBe(expected))
