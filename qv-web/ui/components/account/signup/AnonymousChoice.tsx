import { useTranslation } from 'react-i18next'
import { ToggleButton } from '../../../dsc/input/ToggleButton'

interface AnonymousChoiceProps {
  isAnonymous: boolean
  onChange(isAnonymous: boolean): void
}

export function AnonymousChoice({ isAnonymous, onChange }: AnonymousChoiceProps) {
  const { t } = useTranslation()
  const title = t('common:imports.qvWeb.ui.pages.signup.stepOne.anonymous_title', 'Without your name')
  return (
    <div className="anonymous-choice">
      <div>
        <h3>{title}</h3>
        <p>{t('common:global.alerts.anonymous_extra_warning', 'Others will see a username of your choice.')}</p>
      </div>
      <ToggleButton
        name="isAnonymous"
        aria-label={title}
        toggleValue={isAnonymous}
        onOption={t('common:global.yes', 'Yes')}
        offOption={t('common:global.no', 'No')}
        handleToggle={(_event, value) => onChange(value)}
      />
    </div>
  )
}
