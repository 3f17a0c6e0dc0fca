import type { ReactNode } from 'react'
import { useTranslation } from 'react-i18next'
import { Button } from '../../../dsc/button/Button'
import { useGuardedClose } from '../../../dsc/overlay/useCloseGuard'
import { useModal } from '../../../dsc/overlay/useModal'
import './EventFormFrame.css'

interface EditorPanelProps {
  title: string
  canSave: boolean
  /** Takes the change over into the event's form, which is sent as a whole. */
  save(): void
  /** Shows what is missing, when somebody wants to save too early. */
  showProblems?(): void
  close?(): void
  children: ReactNode
}

/** A part of the event's form that is filled in by itself. */
export function EditorPanel({ title, canSave, save, showProblems, close, children }: EditorPanelProps) {
  const { t } = useTranslation()
  const { closeModal } = useModal()
  const end = close ?? closeModal
  const leave = useGuardedClose(end)
  function saveAndLeave() {
    save()
    end()
  }
  return (
    <article data-form className="event-form">
      <header>
        <h2>{title}</h2>
        <Button variant="quiet" onClick={leave}>
          {t('common:cancel', 'Cancel')}
        </Button>
      </header>
      <section>{children}</section>
      <footer className="event-editor-footer">
        <Button disabled={!canSave && !showProblems} onClick={canSave ? saveAndLeave : showProblems}>
          {t('common:save', 'Save')}
        </Button>
      </footer>
    </article>
  )
}

/** Where something has to be filled in, though the whole can wait. */
export function EditorNote() {
  const { t } = useTranslation()
  return (
    <p className="event-form-note">
      {t('common:fields_marked_*_are_required', 'Fields marked * are required')}
      <br />
      {t(
        'common:event-group-forms-skip-msg',
        "Note: This can be skipped. After your event is published, choose the 'Edit Event' option to add or update information.",
      )}
    </p>
  )
}
