import { useTranslation } from 'react-i18next'
import { StepProgress } from '../../../dsc/feedback/StepProgress'
import { asksToJoin } from './asksToJoin'
import './StepHeader.css'
import type { StepProps } from './signupSteps'

interface StepHeaderProps extends StepProps {
  title?: string | null
}

/** Where the person is in the sign-up, and what it is for. */
export function StepHeader({ wizard: { currentStep, stepCount, state }, inputs, title }: StepHeaderProps) {
  const { t } = useTranslation()
  return (
    <header className="signup-step-header">
      <StepProgress
        step={currentStep + 1}
        count={stepCount}
        text={`${currentStep + 1} ${t('common:global.prepositions.of', 'of')} ${stepCount}`}
      />
      <h1>
        {title ||
          (asksToJoin(state, inputs)
            ? t('common:imports.qvWeb.ui.pages.signup.registration_title', 'Ask to join')
            : t('common:imports.qvWeb.ui.pages.signup.title', 'Create your account'))}
      </h1>
    </header>
  )
}
