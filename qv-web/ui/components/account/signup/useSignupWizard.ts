import { useState } from 'react'
import type { AnswerValue } from '../customStep/answers'
import type { SignupQuestion } from './questionPages'
import type { SignupState } from './signupState'
import type { SignupStep } from './signupSteps'
import type { MessageKey, Messages } from './signupValidation'
import { stepAfter, stepBefore } from './stepMoves'

/** Answers, messages and the present step. The steps themselves never change. */
export function useSignupWizard(steps: readonly SignupStep[], beginning: SignupState) {
  const [state, setState] = useState(beginning)
  const [errorMessage, setMessages] = useState<Messages>({})
  const [currentStep, setCurrentStep] = useState(0)

  /** Whether the step lets the person go on. */
  function validate(next: SignupState) {
    const messages = steps[currentStep].validator(next)
    setMessages(messages)
    return Object.keys(messages).length === 0
  }

  return {
    state,
    errorMessage,
    currentStep,
    stepCount: steps.length,
    /** Also while the server has not agreed to a name yet. */
    isBlocked: steps[currentStep].isBlocked?.(state) || Boolean(errorMessage.email || errorMessage.username),
    change: (changes: Partial<SignupState>) => setState((present) => ({ ...present, ...changes })),
    answer(key: string, value: AnswerValue, question: SignupQuestion) {
      setMessages({})
      setState((present) => ({ ...present, customFields: { ...present.customFields, [key]: { value, question } } }))
    },
    setErrorMessage: (key: MessageKey, text?: string) => setMessages((present) => ({ ...present, [key]: text })),
    /** Forgets what was said about the step, but for the messages that are named. */
    clearErrorMessage: (...kept: MessageKey[]) =>
      setMessages((present) => Object.fromEntries(kept.map((key) => [key, present[key]])) as Messages),
    validate,

    /** With the changes that let the person go on. */
    handlerNextStep(changes: Partial<SignupState> = {}) {
      const next = { ...state, ...changes }
      setState(next)
      if (validate(next)) setCurrentStep(stepAfter(steps, currentStep, next))
    },
    handlerPrevStep: () => setCurrentStep(stepBefore(steps, currentStep, state)),
  }
}

export type SignupWizard = ReturnType<typeof useSignupWizard>
