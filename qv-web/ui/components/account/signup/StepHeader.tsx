import { useTranslation } from 'react-i18next'
import './StepHeader.css'
import type { StepProps } from './signupSteps'

interface StepHeaderProps extends StepProps {
  title?: string | null
}

/** Where the person is in the sign-up, and what it is for. */
export function StepHeader({ wizard: { currentStep, stepCount }, inputs, title }: StepHeaderProps) {
  const { t } = useTranslation()
  const needsApproval = inputs.membershipGroup?.settings?.approvalRequired
  return (
    <header className="signup-step-header">
      {stepCount > 1 && (
        <>
          <p>
            {currentStep + 1} {t('common:global.prepositions.of', 'of')} {stepCount}
          </p>
          <progress value={currentStep + 1} max={stepCount} aria-hidden="true" />
        </>
      )}
      <h1>
        {title ||
          (needsApproval
            ? t('common:imports.qvWeb.ui.pages.signup.registration_title', 'Ask to join')
            : t('common:imports.qvWeb.ui.pages.signup.title', 'Create your account'))}
      </h1>
    </header>
  )
}
