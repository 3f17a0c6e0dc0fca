import { randomId } from 'qv-core/utilities/randomId'
import { useEffect, useEffectEvent, useState } from 'react'
import { flushSync } from 'react-dom'
import { useLocation, useNavigate } from 'react-router'
import type { AnswerValue } from '../customStep/answers'
import { nextStep } from './nextStep'
import type { SignupQuestion } from './questionPages'
import { type SignupState, withAnswer } from './signupState'
import type { SignupStep } from './signupSteps'
import { loadSignupAnswers, saveSignupAnswers } from './signupStorage'
import type { MessageKey, Messages } from './signupValidation'
import { useAvailabilityChecks } from './useAvailabilityChecks'

/**
 * The wizard's answers, messages and current step. `steps` must not change. `isEmailProven` is true for people who came by an emailed
 * link.
 */
export function useSignupWizard(steps: readonly SignupStep[], initialState: SignupState, isEmailProven: boolean) {
  const { pathname, search, state: entry } = useLocation()
  const navigate = useNavigate()
  const path = pathname + search
  const [state, setState] = useState(() => ({ ...initialState, ...loadSignupAnswers(path) }))
  const [errorMessage, setMessages] = useState<Messages>({})
  // Each step is a browser history entry, so that "back" leads to the previous step. People who return to the page start at
  // the first step, with their answers restored.
  const [visit] = useState(randomId)
  const currentStep: number = entry?.visit === visit ? entry.step : 0
  useEffect(() => saveSignupAnswers(path, state), [path, state])

  const setErrorMessage = (key: MessageKey, text?: string) => setMessages((current) => ({ ...current, [key]: text }))
  const checks = useAvailabilityChecks({ setErrorMessage })
  const isChecking = checks.email.isChecking || checks.username.isChecking
  const [isAwaitingCheck, setIsAwaitingCheck] = useState(false)
  // Check a prefilled email address now, not after five pages have been filled in.
  const checkFirst = useEffectEvent(() => state.email && !isEmailProven && checks.email.check(state.email))
  useEffect(() => void checkFirst(), [])

  function validate(next: SignupState) {
    const messages = steps[currentStep].validator(next)
    setMessages(messages)
    return Object.keys(messages).length === 0
  }

  /** Whether the step is valid. If not, the first invalid field gets the focus. */
  function validateStep(next: SignupState) {
    const isValid = flushSync(() => validate(next))
    if (!isValid) document.querySelector<HTMLElement>('[aria-invalid="true"]')?.focus()
    return isValid
  }

  return {
    state,
    errorMessage,
    currentStep,
    stepCount: steps.length,
    checks,
    hasOwnNextButton: steps[currentStep].hasOwnNextButton?.(state) ?? false,
    isBlocked: !isChecking && Boolean(errorMessage.email || errorMessage.username),
    /** "Next" was pressed, and the server is still checking the email address or username. */
    isAwaitingCheck,
    change: (changes: Partial<SignupState>) => setState((current) => ({ ...current, ...changes })),
    answer(key: string, value: AnswerValue, question: SignupQuestion) {
      setMessages({})
      setState((current) => withAnswer(current, key, { value, question }))
    },
    setErrorMessage,
    /** Clears the step's messages, except for the given ones. */
    clearErrorMessage: (...kept: MessageKey[]) =>
      setMessages((current) => Object.fromEntries(kept.map((key) => [key, current[key]])) as Messages),
    validate,
    validateStep,

    /** Validates the step with these last changes, and continues if it is valid. */
    async handlerNextStep(changes: Partial<SignupState> = {}) {
      const next = { ...state, ...changes }
      setState(next)
      if (isAwaitingCheck) return
      if (!validateStep(next)) return
      setIsAwaitingCheck(true)
      const isAvailable =
        (await (next.mode === 'phone' || checks.email.settle())) && (await (!next.isAnonymous || checks.username.settle()))
      setIsAwaitingCheck(false)
      if (isAvailable) navigate(path, { state: { visit, step: nextStep(steps, currentStep, next) } })
    },
    handlerPrevStep: () => navigate(-1),
  }
}

export type SignupWizard = ReturnType<typeof useSignupWizard>
