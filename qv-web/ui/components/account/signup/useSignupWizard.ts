import { randomId } from 'qv-core/utilities/randomId'
import { useEffect, useEffectEvent, useState } from 'react'
import { flushSync } from 'react-dom'
import { useLocation, useNavigate } from 'react-router'
import type { AnswerValue } from '../customStep/answers'
import { nextStep } from './nextStep'
import type { SignupQuestion } from './questionPages'
import type { SignupState } from './signupState'
import type { SignupStep } from './signupSteps'
import { loadSignupAnswers, saveSignupAnswers } from './signupStorage'
import type { MessageKey, Messages } from './signupValidation'
import { useAvailabilityChecks } from './useAvailabilityChecks'

/** Answers, messages and the present step. The steps themselves never change. Who came by a mailed link has proven his address. */
export function useSignupWizard(steps: readonly SignupStep[], beginning: SignupState, isAddressProven: boolean) {
  const { pathname, search, state: entry } = useLocation()
  const navigate = useNavigate()
  const path = pathname + search
  const [state, setState] = useState(() => ({ ...beginning, ...loadSignupAnswers(path) }))
  const [errorMessage, setMessages] = useState<Messages>({})
  // Each step is an entry of the browser's history, so that going back leads to the step before. Who comes back to the
  // page itself starts at the first, with his answers.
  const [visit] = useState(randomId)
  const currentStep: number = entry?.visit === visit ? entry.step : 0
  useEffect(() => saveSignupAnswers(path, state), [path, state])

  const setErrorMessage = (key: MessageKey, text?: string) => setMessages((present) => ({ ...present, [key]: text }))
  const checks = useAvailabilityChecks({ setErrorMessage })
  const isChecking = checks.email.isChecking || checks.username.isChecking
  const [isSettling, setIsSettling] = useState(false)
  // An address that stands there already is looked at before five pages are filled in for it.
  const checkFirst = useEffectEvent(() => state.email && !isAddressProven && checks.email.check(state.email))
  useEffect(() => void checkFirst(), [])

  function validate(next: SignupState) {
    const messages = steps[currentStep].validator(next)
    setMessages(messages)
    return Object.keys(messages).length === 0
  }

  /** Whether the step lets the person go on. If not, he comes to what is wrong. */
  function letsGoOn(next: SignupState) {
    const isRight = flushSync(() => validate(next))
    if (!isRight) document.querySelector<HTMLElement>('[aria-invalid="true"]')?.focus()
    return isRight
  }

  return {
    state,
    errorMessage,
    currentStep,
    stepCount: steps.length,
    checks,
    leadsOn: steps[currentStep].leadsOn?.(state) ?? false,
    isBlocked: !isChecking && Boolean(errorMessage.email || errorMessage.username),
    /** The person wants to go on, and the server has not agreed to a name yet. */
    isSettling,
    change: (changes: Partial<SignupState>) => setState((present) => ({ ...present, ...changes })),
    answer(key: string, value: AnswerValue, question: SignupQuestion) {
      setMessages({})
      setState((present) => ({ ...present, customFields: { ...present.customFields, [key]: { value, question } } }))
    },
    setErrorMessage,
    /** Forgets what was said about the step, but for the messages that are named. */
    clearErrorMessage: (...kept: MessageKey[]) =>
      setMessages((present) => Object.fromEntries(kept.map((key) => [key, present[key]])) as Messages),
    validate,
    letsGoOn,

    /** With the changes that let the person go on. */
    async handlerNextStep(changes: Partial<SignupState> = {}) {
      const next = { ...state, ...changes }
      setState(next)
      if (isSettling) return
      if (!letsGoOn(next)) return
      setIsSettling(true)
      const isFree = (await (next.mode === 'phone' || checks.email.settle())) && (await (!next.isAnonymous || checks.username.settle()))
      setIsSettling(false)
      if (isFree) navigate(path, { state: { visit, step: nextStep(steps, currentStep, next) } })
    },
    handlerPrevStep: () => navigate(-1),
  }
}

export type SignupWizard = ReturnType<typeof useSignupWizard>
