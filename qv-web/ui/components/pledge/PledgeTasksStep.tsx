import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { Button } from '../../dsc/button/Button'
import { IconButton } from '../../dsc/button/IconButton'
import { ArrowLeftIcon } from '../../dsc/icons'
import ActionItemsInput from './ActionItemsInput'
import type { StepProps } from './PledgeForm'
import { areTasksComplete } from './taskItems'

interface PledgeTasksStepProps extends StepProps {
  back(): void
  submitText?: string
  isSending: boolean
  submit(): void
}

export function PledgeTasksStep({ answers, change, back, submitText, isSending, submit }: PledgeTasksStepProps) {
  const { t } = useTranslation()
  const [showErr, setShowErr] = useState(false)
  const { actionItems } = answers
  function finish() {
    const isComplete = areTasksComplete(actionItems)
    setShowErr(!isComplete)
    if (isComplete) submit()
  }
  return (
    <>
      <h3>{t('common:imports.qvWeb.ui.components.content.pledge.add_tasks_subtitle', 'What is there to do?')}</h3>
      <p>{t('common:imports.qvWeb.ui.components.content.pledge.field_required', 'Fields marked * are required')}</p>
      <ActionItemsInput value={actionItems} onChange={(tasks) => change({ actionItems: tasks })} showErr={showErr} />
      <div className="pledge-form-end">
        <IconButton label={t('common:back', 'Back')} onClick={back}>
          <ArrowLeftIcon />
        </IconButton>
        <Button loading={isSending} onClick={finish}>
          {submitText ?? t('common:global.verbs.create', 'Create')}
        </Button>
      </div>
    </>
  )
}
