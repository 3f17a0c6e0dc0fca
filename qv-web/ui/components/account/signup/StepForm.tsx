import type { FormEvent, ReactNode } from 'react'
import type { SignupWizard } from './useSignupWizard'

/** The form of a step. Enter does the same as the "Next" button. */
export function StepForm({ wizard, children }: { wizard: SignupWizard; children: ReactNode }) {
  function submit(event: FormEvent) {
    event.preventDefault()
    wizard.handlerNextStep()
  }
  return (
    <form onSubmit={submit} noValidate>
      {children}
      <button type="submit" hidden disabled={wizard.isBlocked} />
    </form>
  )
}
