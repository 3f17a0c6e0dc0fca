import { useTranslation } from 'react-i18next'
import { Button } from '../button/Button'
import './ConfirmationDialog.css'
import { useModal } from './useModal'

interface ConfirmationDialogProps {
  /** The question, and after an empty line what it is about. */
  text: string
  onConfirm: () => void
  onCancel?: () => void
  labels?: ConfirmationLabels
  className?: string
}

/** What the two buttons say where "Ok" and "Cancel" could be taken for the other. */
export interface ConfirmationLabels {
  confirm: string
  cancel?: string
  /** What somebody has written is gone then. */
  isDestructive?: boolean
}

export function ConfirmationDialog({ text, onConfirm, onCancel, labels, className = '' }: ConfirmationDialogProps) {
  const { t } = useTranslation()
  const { closeModal } = useModal()
  const [question, ...details] = text.split('\n\n')
  // It goes before anything is done, which may fail or ask something else.
  const answer = (action?: () => void) => () => {
    if (closeModal()) action?.()
  }
  return (
    <div role="alert" className={`confirmation ${className}`.trimEnd()}>
      <h2>{question}</h2>
      {details.length > 0 && <p dir="auto">{details.join('\n\n')}</p>}
      <div className="confirmation-buttons">
        <Button variant="secondary" onClick={answer(onCancel)}>
          {labels?.cancel ?? t('common:cancel', 'Cancel')}
        </Button>
        <Button variant={labels?.isDestructive ? 'danger' : 'primary'} onClick={answer(onConfirm)}>
          {labels?.confirm ?? t('common:ok', 'Ok')}
        </Button>
      </div>
    </div>
  )
}
