import { useRef } from 'react'
import { useTranslation } from 'react-i18next'
import { ConfirmationDialog, type ConfirmationLabels } from './ConfirmationDialog'
import type { OpenedModal } from './ModalStackProvider'
import { CENTERED } from './modalTypes'
import { useModal } from './useModal'

/** Asks a question above everything else, with the answers "Ok" and "Cancel" or custom ones. */
export function useConfirmation({ widen = false, className = '' } = {}) {
  const { newModal } = useModal(CENTERED)
  const openQuestion = useRef<OpenedModal>(undefined)
  return (text: string, onConfirm: () => void, onCancel?: () => void, labels?: ConfirmationLabels) => {
    // On a slow device the user may press again before the question appears.
    if (openQuestion.current?.isOpen()) return onCancel?.()
    openQuestion.current = newModal(<ConfirmationDialog {...{ text, onConfirm, onCancel, labels, className }} />, {
      hideButton: true,
      onClose: onCancel,
      className: 'confirmation-modal',
      sectionClassName: 'confirmation-modal-section',
      widen,
      addShadow: widen,
    })
  }
}

/** Asks before unsaved changes are discarded, by default with a standard question. */
export function useConfirmDiscard(customConfirmation?: ReturnType<typeof useConfirmation>) {
  const { t } = useTranslation()
  const defaultConfirmation = useConfirmation()
  return (discard: () => void, question = t('common:confirm_close_form', 'Are you sure you want to cancel without saving?')) =>
    (customConfirmation ?? defaultConfirmation)(question, discard, undefined, {
      confirm: t('common:discard', 'Discard'),
      cancel: t('common:keep_writing', 'Keep writing'),
      isDestructive: true,
    })
}
