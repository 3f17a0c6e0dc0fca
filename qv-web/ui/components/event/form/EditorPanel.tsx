import { scrollBehavior } from 'qv-core/utilities/prefersReducedMotion'
import { type ReactNode, useRef } from 'react'
import { flushSync } from 'react-dom'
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
  /** Shows what is missing. Called when the user presses "Save" while `canSave` is false. */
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
  const panel = useRef<HTMLElement>(null)
  function saveAndLeave() {
    save()
    end()
  }
  /** Scrolls to the first error message, which may be outside the visible part of the form. */
  function showFirstProblem() {
    if (showProblems) flushSync(showProblems)
    panel.current?.querySelector('[role="alert"]')?.scrollIntoView({ behavior: scrollBehavior(), block: 'center' })
  }
  return (
    <article ref={panel} data-form className="event-form">
      <header>
        <h2>{title}</h2>
        <Button variant="quiet" onClick={leave}>
          {t('common:cancel', 'Cancel')}
        </Button>
      </header>
      <section>{children}</section>
      <footer className="event-editor-footer">
        <Button disabled={!canSave && !showProblems} onClick={canSave ? saveAndLeave : showFirstProblem}>
          {t('common:save', 'Save')}
        </Button>
      </footer>
    </article>
  )
}

/** Tells organizers that a section can be skipped, although some of its fields are required. */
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
