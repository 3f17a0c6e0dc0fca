import type { ReactNode } from 'react'
import { useTranslation } from 'react-i18next'
import { Button } from '../../../dsc/button/Button'
import { useGuardedClose } from '../../../dsc/overlay/useCloseGuard'
import { useModal } from '../../../dsc/overlay/useModal'
import './EventFormFrame.css'

interface EditorPanelProps {
  title: string
  canSave: boolean
  /** Applies the changes to the event's form, which is saved as a whole. */
  save(): void
  /** Called when the user tries to save too early. Shows what is missing. */
  showProblems?(): void
  close?(): void
  children: ReactNode
}

/** A dialog for one part of the event's form. */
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

/** For optional sections that have required fields. */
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
