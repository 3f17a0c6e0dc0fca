import { getBrandedConfig } from 'qv-core/config/brandedConfig'
import { externalHref } from 'qv-core/config/urls'
import { type ReactNode, useId } from 'react'
import { useTranslation } from 'react-i18next'
import { Button } from '../../../dsc/button/Button'
import { Checkbox } from '../../../dsc/input/Checkbox'
import { useIsUploading } from '../../../dsc/overlay/useCloseGuard'
import { getErrorMessage } from '../../generic/useErrorToast'
import { FieldErrorMessage } from '../FieldErrorMessage'
import { needsJoinApproval } from './joinApproval'
import { StepHeader } from './StepHeader'
import type { StepProps } from './signupSteps'

/** The consents that this site requires. */
function useConsents() {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.pages.signup.stepFive' })
  const { termsOfService, privacyPolicy, signupToggles } = getBrandedConfig()
  const agreement = (url: string | undefined, name: string) =>
    url && (
      <>
        {t('agree_to', 'I agree to the')}{' '}
        <a href={externalHref(url)} target="_blank" rel="noopener">
          {name}
        </a>
      </>
    )
  return [
    { name: 'ofAge', text: !signupToggles?.hideAgeConsent && t('agree_tos', t('agree_to_age', 'I am old enough to sign up here.')) },
    { name: 'termsOfService', text: agreement(termsOfService, t('terms_of_service', 'Terms of Service')) },
    { name: 'privacyPolicy', text: agreement(privacyPolicy, t('privacy_policy', 'Privacy Policy')) },
  ] as const
}

/** Asks the person to confirm their age and accept the terms. */
export function StepFive(step: StepProps) {
  const { state, errorMessage, change, validate } = step.wizard
  const { error } = step.inputs.createUserData
  const { t } = useTranslation()
  const isPictureUploading = useIsUploading()

  function handleCheckbox(name: ReturnType<typeof useConsents>[number]['name'], isTicked: boolean) {
    change({ [name]: isTicked })
    if (errorMessage.termsOfService) validate({ ...state, [name]: isTicked })
  }

  return (
    <>
      <StepHeader {...step} />
      {useConsents().map(
        ({ name, text }) =>
          text && (
            <Consent
              key={name}
              value={state[name]}
              isMissing={Boolean(errorMessage.termsOfService) && !state[name]}
              onChange={(isTicked) => handleCheckbox(name, isTicked)}
            >
              {text}
            </Consent>
          ),
      )}
      {errorMessage.profilePhoto && <FieldErrorMessage error={errorMessage.profilePhoto} />}
      {isPictureUploading && <p role="status">{t('common:picture_coming', 'Your picture is still uploading …')}</p>}
      {errorMessage.termsOfService && <FieldErrorMessage error={errorMessage.termsOfService} />}
      {error && <FieldErrorMessage error={getErrorMessage(error)} />}
    </>
  )
}

interface ConsentProps {
  value: boolean
  /** The person tried to continue without ticking the checkbox. */
  isMissing: boolean
  onChange(isTicked: boolean): void
  children: ReactNode
}

function Consent({ children, isMissing, ...checkbox }: ConsentProps) {
  const id = useId()
  return (
    <p className="signup-consent">
      <Checkbox {...checkbox} id={id} aria-invalid={isMissing} />
      <label htmlFor={id}>{children}</label>
    </p>
  )
}

/** Creates the account. */
export function SignupButton({ wizard: { state, validateStep }, inputs }: StepProps) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.pages.signup.stepFive' })
  const { createUser, createUserData, membershipGroup } = inputs
  const isPictureUploading = useIsUploading()
  return (
    <Button loading={createUserData.loading || isPictureUploading} onClick={() => validateStep(state) && createUser(state)}>
      {membershipGroup?.settings?.registrationActionText ||
        (needsJoinApproval(state, inputs) ? t('signup_and_register_btn', 'Sign up and ask to join') : t('signup_btn', 'Sign up'))}
    </Button>
  )
}
