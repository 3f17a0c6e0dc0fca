import { ViewPermission } from 'qv-core/graphql/generated/schemaTypes'
import { useId } from 'react'
import { useTranslation } from 'react-i18next'
import { GlobeIcon, LockIcon } from '../../../dsc/icons'
import { StepHeader } from './StepHeader'
import type { StepProps } from './signupSteps'

/** Asks who may see the profile. */
export function SignupVisibilityStep(step: StepProps) {
  const { t } = useTranslation()
  const questionId = useId()
  const { state, change } = step.wizard
  const choices = [
    { value: ViewPermission.Public, text: t('common:global.adjectives.public', 'Public'), icon: <GlobeIcon /> },
    { value: ViewPermission.Private, text: t('common:global.adjectives.private', 'Private'), icon: <LockIcon /> },
  ]
  return (
    <>
      <StepHeader {...step} />
      <p id={questionId}>{t('common:imports.qvWeb.ui.components.card.darkForms.profileInfo.visibility', 'Who may see your profile?')}</p>
      <div role="group" aria-labelledby={questionId} className="signup-choices">
        {choices.map(({ value, text, icon }) => (
          <button
            key={value}
            type="button"
            aria-pressed={value === state.protectionLevel}
            onClick={() => change({ protectionLevel: value })}
          >
            {icon}
            {text}
          </button>
        ))}
      </div>
      <p className="field-hint">
        {t(
          'common:profile_visibility_explanation',
          "Anyone can see a public profile. If yours is private, people who aren't in your groups or connected to you only see your name, your picture and what you wrote about yourself.",
        )}
      </p>
    </>
  )
}
