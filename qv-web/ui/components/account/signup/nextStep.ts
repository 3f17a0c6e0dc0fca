import type { SignupState } from './signupState'

interface Skippable {
  shouldSkipResolver?(state: SignupState): boolean
}

/** The index of the next step. Skips at most one step that doesn't apply to the person, as no two such steps follow each other. */
export function nextStep(steps: readonly Skippable[], current: number, state: SignupState): number {
  const next = steps[current + 1]?.shouldSkipResolver?.(state) ? current + 2 : current + 1
  return Math.min(next, steps.length - 1)
}
