import { randomId } from 'qv-core/utilities/randomId'
import { useEffect, useState } from 'react'
import { useLocation, useNavigate } from 'react-router'
import type { AnswerValue } from '../customStep/answers'
import { keepAnswers, keptAnswers } from './keptAnswers'
import type { SignupQuestion } from './questionPages'
import type { SignupState } from './signupState'
import type { SignupStep } from './signupSteps'
import type { MessageKey, Messages } from './signupValidation'
import { stepAfter } from './stepMoves'

/** Answers, messages and the present step. The steps themselves never change. */
export function useSignupWizard(steps: readonly SignupStep[], beginning: SignupState) {
  const { pathname, search, state: entry } = useLocation()
  const navigate = useNavigate()
  const address = pathname + search
  const [state, setState] = useState(() => ({ ...beginning, ...keptAnswers(address) }))
  const [errorMessage, setMessages] = useState<Messages>({})
  // Each step is an entry of the browser's history, so that going back leads to the step before. Who comes back to the
  // page itself starts at the first, with his answers.
  const [visit] = useState(randomId)
  const currentStep: number = entry?.visit === visit ? entry.step : 0
  useEffect(() => keepAnswers(address, state), [address, state])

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
      if (validate(next)) navigate(address, { state: { visit, step: stepAfter(steps, currentStep, next) } })
    },
    handlerPrevStep: () => navigate(-1),
  }
}

export type SignupWizard = ReturnType<typeof useSignupWizard>
