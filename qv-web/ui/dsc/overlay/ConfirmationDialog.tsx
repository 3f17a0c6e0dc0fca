import { useTranslation } from 'react-i18next'
import { Button } from '../button/Button'
import './ConfirmationDialog.css'
import { useModal } from './useModal'

interface ConfirmationDialogProps {
  /** The question. Details may follow after a blank line. */
  text: string
  onConfirm: () => void
  onCancel?: () => void
  labels?: ConfirmationLabels
  className?: string
}

/** Button texts, for questions where "Ok" and "Cancel" could be confused. */
export interface ConfirmationLabels {
  confirm: string
  cancel?: string
  /** Something that the user has written will be deleted. */
  isDestructive?: boolean
}

export function ConfirmationDialog({ text, onConfirm, onCancel, labels, className = '' }: ConfirmationDialogProps) {
  const { t } = useTranslation()
  const { closeModal } = useModal()
  const [question, ...details] = text.split('\n\n')
  // Close first, because the action may fail or ask another question.
  const closeAnd = (action?: () => void) => () => {
    if (closeModal()) action?.()
  }
  return (
    <div role="alert" className={`confirmation ${className}`.trimEnd()}>
      <h2>{question}</h2>
      {details.length > 0 && <p dir="auto">{details.join('\n\n')}</p>}
      <div className="confirmation-buttons">
        <Button variant="secondary" onClick={closeAnd(onCancel)}>
          {labels?.cancel ?? t('common:cancel', 'Cancel')}
        </Button>
        <Button variant={labels?.isDestructive ? 'danger' : 'primary'} onClick={closeAnd(onConfirm)}>
          {labels?.confirm ?? t('common:ok', 'Ok')}
        </Button>
      </div>
    </div>
  )
}
