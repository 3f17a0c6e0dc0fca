import { type Answers, ConfirmationDialog } from './ConfirmationDialog'
import { CENTERED } from './modalTypes'
import { useModal } from './useModal'

/** Asks a question over everything else, with "Ok" and "Cancel" unless it has answers of its own. */
export function useConfirmation({ widen = false, className = '' } = {}) {
  const { newModal } = useModal(CENTERED)
  return (text: string, onConfirm: () => void, onCancel?: () => void, answers?: Answers) =>
    newModal(<ConfirmationDialog {...{ text, onConfirm, onCancel, answers, className }} />, {
      hideButton: true,
      onClose: onCancel,
      className: 'confirmation-modal',
      sectionClassName: 'confirmation-modal-section',
      widen,
      addShadow: widen,
    })
}
