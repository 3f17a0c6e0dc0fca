import { useTranslation } from 'react-i18next'
import { JoinGroupForm } from '../join/JoinGroupForm'
import { answersInput } from './questionPages'
import { StepHeader } from './StepHeader'
import type { StepProps } from './signupSteps'

/** Joins the group with the answers that were just given. */
export function JoinCustomGroup(step: StepProps) {
  const { t } = useTranslation()
  const { registrationTitle, shortCode } = step.inputs.membershipGroup?.settings ?? {}
  return (
    <>
      <StepHeader {...step} title={registrationTitle || t('common:imports.qvWeb.ui.pages.join.title', 'Join a group')} />
      <JoinGroupForm shortCode={shortCode ?? undefined} disableSearch customFields={answersInput(step.wizard.state.customFields)} />
    </>
  )
}
