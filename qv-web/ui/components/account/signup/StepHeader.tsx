import { useTranslation } from 'react-i18next'
import { needsJoinApproval } from './joinApproval'
import type { StepProps } from './signupSteps'

interface StepHeaderProps extends StepProps {
  title?: string | null
}

/** The title of the sign-up: creating an account, or asking to join a group. */
export function StepHeader({ wizard: { state }, inputs, title }: StepHeaderProps) {
  const { t } = useTranslation()
  return (
    <h1>
      {title ||
        (needsJoinApproval(state, inputs)
          ? t('common:imports.qvWeb.ui.pages.signup.registration_title', 'Ask to join')
          : t('common:imports.qvWeb.ui.pages.signup.title', 'Create your account'))}
    </h1>
  )
}
