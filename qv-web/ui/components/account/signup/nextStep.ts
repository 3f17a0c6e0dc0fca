import type { SignupState } from './signupState'

interface Skippable {
  shouldSkipResolver?(state: SignupState): boolean
}

/** The step after the present one; a move jumps over one step that doesn't concern the person. */
export function nextStep(steps: readonly Skippable[], current: number, state: SignupState): number {
  const next = steps[current + 1]?.shouldSkipResolver?.(state) ? current + 2 : current + 1
  return Math.min(next, steps.length - 1)
}
