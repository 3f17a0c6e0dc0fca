import { getBrandedConfig } from 'qv-core/config/brandedConfig'
import { canSendSms } from 'qv-core/config/sms'
import { getQueryParam } from 'qv-core/config/urls'
import { isNativePlatform } from 'qv-core/services/phoneShell'
import { useLayoutEffect, useRef, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { useLocation } from 'react-router'
import { StepProgress } from '../../../dsc/feedback/StepProgress'
import { focusNonInteractive } from '../../../dsc/overlay/focusNonInteractive'
import './SignupContainer.css'
import type { SignupTarget } from './newUserInput'
import { SignupNavigator } from './SignupNavigator'
import { createSignupState, type PreparedAccount, type SignupState } from './signupState'
import { signupSteps } from './signupSteps'
import { useSignupWizard } from './useSignupWizard'

export interface SignupInputs extends SignupTarget {
  defaultUserObject?: PreparedAccount | null
  autofillEmail?: string | null
  /** Set for logged-in users, who only answer the group's questions and join it. */
  customFieldsSignupOnly: boolean
  createUser(state: SignupState): void
  createUserData: { loading: boolean; error?: Error }
}

/** The sign-up wizard. */
export function SignupContainer(inputs: SignupInputs) {
  const { t, i18n } = useTranslation()
  const { search } = useLocation()
  // Keep the steps and the prefilled answers, even if `inputs` changes when more data has loaded.
  const [steps] = useState(() => signupSteps(inputs))
  const [initialState] = useState(() =>
    createSignupState({
      person: inputs.defaultUserObject,
      email: inputs.autofillEmail,
      mode: getQueryParam('mode', search) ?? (canSendSms() ? null : 'email'),
      language: i18n.language,
      hideAgeConsent: getBrandedConfig().signupToggles?.hideAgeConsent,
    }),
  )
  const wizard = useSignupWizard(steps, initialState, inputs.claimToken !== undefined)
  const { renderer: Step, action: Action, id, canSkip } = steps[wizard.currentStep]
  const step = { wizard, inputs }
  const container = useRef<HTMLElement>(null)
  // biome-ignore lint/correctness/useExhaustiveDependencies: every step and every way to sign up starts at the top
  useLayoutEffect(() => {
    window.scrollTo(0, 0)
    focusNonInteractive(container.current!.querySelector('h1'))
  }, [id, wizard.state.mode])
  return (
    <section ref={container} role="group" className="signup-step" onBlur={resetScroll}>
      <StepProgress
        step={wizard.currentStep + 1}
        count={steps.length}
        text={`${wizard.currentStep + 1} ${t('common:global.prepositions.of', 'of')} ${steps.length}`}
      />
      <Step key={id} {...step} />
      <SignupNavigator wizard={wizard} canSkip={canSkip}>
        {Action && <Action {...step} />}
      </SignupNavigator>
    </section>
  )
}

/** Closing a phone's on-screen keyboard can leave the page scrolled. */
const resetScroll = () => isNativePlatform() && window.scrollTo(0, 0)
