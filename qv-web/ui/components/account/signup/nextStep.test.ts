import { expect, it } from 'vitest'
import { nextStep } from './nextStep'
import type { SignupState } from './signupState'

const steps = [{}, { shouldSkipResolver: ({ isAnonymous }: SignupState) => isAnonymous }, {}, {}]
const [named, anonymous] = [false, true].map((isAnonymous) => ({ isAnonymous }) as SignupState)

it.each([
  ['leads from the first step to the second', nextStep(steps, 0, named), 1],
  ['skips the name if the user is anonymous', nextStep(steps, 0, anonymous), 2],
  ['stays at the last step', nextStep(steps, 3, named), 3],
])('nextStep %s', (_, index, expected) => expect(index).toBe(expected))
