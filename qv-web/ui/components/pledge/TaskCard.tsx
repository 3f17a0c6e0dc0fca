import { useDeletePledgeMutation } from 'qv-core/graphql/card/generated/mutations'
import { TaskReportingType } from 'qv-core/graphql/generated/schemaTypes'
import type { ComponentType } from 'react'
import { useTranslation } from 'react-i18next'
import { Button } from '../../dsc/button/Button'
import { IconButton } from '../../dsc/button/IconButton'
import { CheckmarkIcon, ClockIcon, MinusIcon, PlusIcon } from '../../dsc/icons'
import { CENTERED } from '../../dsc/overlay/modalTypes'
import { useModal } from '../../dsc/overlay/useModal'
import { FormDraft } from '../editing/FormDraft'
import { useReopenedForm } from '../editing/storedFormDraft'
import { useAction } from '../generic/useAction'
import { PledgeAttachmentForm } from './PledgeAttachmentForm'
import { PledgeHistory } from './PledgeHistory'
import { PledgeNoteForm } from './PledgeNoteForm'
import { AddRecruitForm } from './PledgeVerificationForm'
import type { getShownTasks } from './pledge'
import { type ReportedTask, usePledgeReport } from './usePledgeReport'

/** The button for each type of report, and the form for its proof. */
const PROOFS: Record<TaskReportingType, { label: string; Form?: ComponentType<ReportedTask> }> = {
  [TaskReportingType.Done]: { label: 'Mark Done' },
  [TaskReportingType.AddNote]: { label: 'Add Note', Form: PledgeNoteForm },
  [TaskReportingType.UploadImage]: { label: 'Add Media', Form: PledgeAttachmentForm },
  [TaskReportingType.RegisterUser]: { label: 'Register User', Form: AddRecruitForm },
}

type PledgeTaskProps = ReportedTask & ReturnType<typeof getShownTasks>[number] & { isOfPosting?: boolean }

export function TaskCard({ description, isHidden, isOfPosting = false, ...task }: PledgeTaskProps) {
  const { pledge } = task
  const { t } = useTranslation()
  const { newModal } = useModal(CENTERED)
  const [report, { isRunning }] = usePledgeReport(task)
  const { label, Form } = PROOFS[pledge.reportingType ?? TaskReportingType.Done]
  const done = pledge.currentUsersPledges ?? 0
  const draftKey = `${task.card._id} ${pledge._id}`
  const openProofForm =
    Form &&
    (() =>
      newModal(
        <FormDraft type="proof" draftKey={draftKey}>
          <Form {...task} />
        </FormDraft>,
      ))
  useReopenedForm(draftKey, { proof: () => openProofForm?.() })
  const button = { loading: isRunning, onClick: () => (openProofForm ? openProofForm() : report()) }
  return (
    <li className="task-card">
      <div className="task-card-text">
        <strong dir="auto">{pledge.label}</strong>
        {description && <p dir="auto">{description}</p>}
        {isHidden && <em>This item is hidden</em>}
      </div>
      {done > 0 && (
        <IconButton
          label={t('common:global.nouns.history', 'History')}
          onClick={() =>
            newModal(<PledgeHistory {...task} title={isOfPosting ? 'Your Task History' : undefined} />, {
              className: 'pledge-history-modal',
            })
          }
        >
          <ClockIcon size={18} />
        </IconButton>
      )}
      {isOfPosting && pledge.canPledge && pledge.canDeletePledge && <UndoReportButton {...task} hasProof={Boolean(Form)} />}
      <output>{done}</output>
      {pledge.canPledge &&
        (isOfPosting ? (
          <IconButton label={label} {...button}>
            <PlusIcon size={18} />
          </IconButton>
        ) : (
          <Button variant="secondary" size="small" icon={Form ? <PlusIcon size={16} /> : <CheckmarkIcon size={16} />} {...button}>
            {label}
          </Button>
        ))}
    </li>
  )
}

/** Deletes the latest report. Asks for confirmation if the report has a proof. */
function UndoReportButton({ card, pledge, hasProof }: ReportedTask & { hasProof: boolean }) {
  const { t } = useTranslation('common', { keyPrefix: 'pledge_task' })
  const [deletePledge] = useDeletePledgeMutation({ refetchQueries: ['GetTaskHistory'] })
  const [undo, { isRunning }] = useAction(() => deletePledge({ variables: { url: card._id, pledgeId: pledge._id } }), {
    confirm: hasProof ? t('take_back_question', 'Undo your last report, including everything you added to it?') : undefined,
    confirmLabel: t('take_back_answer', 'Undo'),
  })
  return (
    <IconButton label={t('take_back', 'Undo one')} loading={isRunning} onClick={() => undo()}>
      <MinusIcon size={18} />
    </IconButton>
  )
}
