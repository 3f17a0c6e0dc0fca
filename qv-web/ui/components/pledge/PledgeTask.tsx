import { TaskReportingType } from 'qv-core/graphql/generated/schemaTypes'
import type { ComponentType } from 'react'
import { useTranslation } from 'react-i18next'
import { Button } from '../../dsc/button/Button'
import { IconButton } from '../../dsc/button/IconButton'
import { CheckmarkIcon, ClockIcon, PlusIcon } from '../../dsc/icons'
import { CENTERED } from '../../dsc/overlay/modalTypes'
import { useModal } from '../../dsc/overlay/useModal'
import { PledgeAttachmentForm } from './PledgeAttachmentForm'
import { PledgeHistory } from './PledgeHistory'
import { PledgeNoteForm } from './PledgeNoteForm'
import { AddRecruitForm } from './PledgeVerificationForm'
import type { getShownTasks } from './pledge'
import { type ReportedTask, usePledgeReport } from './usePledgeReport'

/** What a report needs beside the press on the button. */
const PROOFS: Record<TaskReportingType, { label: string; Form?: ComponentType<ReportedTask> }> = {
  [TaskReportingType.Done]: { label: 'Mark Done' },
  [TaskReportingType.AddNote]: { label: 'Add Note', Form: PledgeNoteForm },
  [TaskReportingType.UploadImage]: { label: 'Add Media', Form: PledgeAttachmentForm },
  [TaskReportingType.RegisterUser]: { label: 'Register User', Form: AddRecruitForm },
}

type PledgeTaskProps = ReportedTask & ReturnType<typeof getShownTasks>[number]

export function PledgeTask({ description, isHidden, ...task }: PledgeTaskProps) {
  const { pledge } = task
  const { t } = useTranslation()
  const { newModal } = useModal(CENTERED)
  const [report, { isRunning }] = usePledgeReport(task)
  const { label, Form } = PROOFS[pledge.reportingType ?? TaskReportingType.Done]
  const done = pledge.currentUsersPledges ?? 0
  return (
    <li className="pledge-task">
      <div className="pledge-task-text">
        <strong dir="auto">{pledge.label}</strong>
        {description && <p dir="auto">{description}</p>}
        {isHidden && <em>This item is hidden</em>}
      </div>
      {done > 0 && (
        <IconButton
          label={t('common:global.nouns.history', 'History')}
          onClick={() => newModal(<PledgeHistory {...task} />, { className: 'pledge-history-modal' })}
        >
          <ClockIcon size={18} />
        </IconButton>
      )}
      <output>{done}</output>
      {pledge.canPledge && (
        <Button
          variant="secondary"
          size="small"
          icon={Form ? <PlusIcon size={16} /> : <CheckmarkIcon size={16} />}
          loading={isRunning}
          onClick={() => (Form ? newModal(<Form {...task} />) : report())}
        >
          {label}
        </Button>
      )}
    </li>
  )
}
