import { ConfirmationDialog } from './ConfirmationDialog'
import { CENTERED } from './modalTypes'
import { useModal } from './useModal'

/** Asks a question with "Ok" and "Cancel" over everything else. */
export function useConfirmation({ widen = false, className = '' } = {}) {
  const { newModal } = useModal(CENTERED)
  return (text: string, onConfirm: () => void, onCancel?: () => void) =>
    newModal(<ConfirmationDialog text={text} onConfirm={onConfirm} onCancel={onCancel} className={className} />, {
      hideButton: true,
      onClose: onCancel,
      className: 'confirmation-modal',
      sectionClassName: 'confirmation-modal-section',
      widen,
      addShadow: widen,
    })
}
