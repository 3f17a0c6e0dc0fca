import { getSessionToken } from 'qv-core/client/sessionToken'
import { getBrandedConfig } from 'qv-core/config/brandedConfig'
import type { ReactNode } from 'react'
import { JoinCustomGroup } from './JoinCustomGroup'
import { QuestionStep } from './QuestionStep'
import { questionPages } from './questionPages'
import type { SignupInputs } from './SignupContainer'
import { SignupVisibilityStep } from './SignupVisibilityStep'
import { SignupButton, StepFive } from './StepFive'
import { StepOne } from './StepOne'
import { StepThree } from './StepThree'
import { StepTwo } from './StepTwo'
import type { SignupState } from './signupState'
import { checkAccount, checkConsent, checkProfile, checkQuestions, type Messages } from './signupValidation'
import type { SignupWizard } from './useSignupWizard'

export interface SignupStep {
  id: string
  renderer(step: StepProps): ReactNode
  /** Replaces the "Next" button on the last step. */
  action?(step: StepProps): ReactNode
  /** Returns the error messages of the step. */
  validator(state: SignupState): Messages
  /** Whether the step has its own way to continue, so that "Next" is hidden. */
  hasOwnNextButton?(state: SignupState): boolean
  canSkip?: boolean
  /** Whether the step doesn't apply to the person. */
  shouldSkipResolver?(state: SignupState): boolean
}

export interface StepProps {
  wizard: SignupWizard
  inputs: SignupInputs
}

const noErrors = () => ({})

const ACCOUNT_STEPS: SignupStep[] = [
  {
    id: 'Step1',
    renderer: StepOne,
    validator: checkAccount,
    hasOwnNextButton: ({ mode, phoneCode }) => mode === 'phone' && !phoneCode,
  },
  { id: 'Step2', renderer: StepTwo, validator: checkProfile, shouldSkipResolver: ({ isAnonymous }) => isAnonymous },
  { id: 'Step3', renderer: StepThree, validator: noErrors, canSkip: true },
]
const VISIBILITY_STEP: SignupStep = { id: 'Step5', renderer: SignupVisibilityStep, validator: noErrors }
const CONSENT_STEP: SignupStep = { id: 'Step6', renderer: StepFive, action: SignupButton, validator: checkConsent }
const JOIN_STEP: SignupStep = { id: 'JoinCustomGroup', renderer: JoinCustomGroup, validator: noErrors }

/** All steps in order. Logged-in users only answer the group's questions and join. */
export function signupSteps({ membershipGroup, library, customFieldsSignupOnly }: SignupInputs): SignupStep[] {
  const hasRoles = Boolean(library?.library_settings?.customRoles?.length)
  const questions = questionPages(membershipGroup, { isLoggedIn: getSessionToken() !== null, hasRoles, library }).map(
    (page, index): SignupStep => ({
      id: `CustomSignupFields-${index}`,
      renderer: (step) => <QuestionStep {...step} page={page} />,
      validator: checkQuestions(page),
      canSkip: !page.questions.some(({ required }) => required),
    }),
  )
  if (customFieldsSignupOnly) return [...questions, JOIN_STEP]
  const visibility = getBrandedConfig().signupToggles?.hidePrivacyStep ? [] : [VISIBILITY_STEP]
  return [...ACCOUNT_STEPS, ...questions, ...visibility, CONSENT_STEP]
}
