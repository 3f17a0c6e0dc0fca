import type { FormEvent, ReactNode } from 'react'
import type { SignupWizard } from './useSignupWizard'

/** The fields of a step: Enter goes on as the Next button does. */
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
