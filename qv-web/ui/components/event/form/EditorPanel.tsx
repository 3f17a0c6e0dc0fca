import type { ReactNode } from 'react'
import { useTranslation } from 'react-i18next'
import { Button } from '../../../dsc/button/Button'
import { useModal } from '../../../dsc/overlay/useModal'
import './EventFormFrame.css'

interface EditorPanelProps {
  title: string
  canSave: boolean
  /** Takes the change over into the event's form, which is sent as a whole. */
  save(): void
  close?(): void
  children: ReactNode
}

/** A part of the event's form that is filled in by itself. */
export function EditorPanel({ title, canSave, save, close, children }: EditorPanelProps) {
  const { t } = useTranslation()
  const { closeModal } = useModal()
  const leave = close ?? closeModal
  return (
    <article data-form className="event-form">
      <header>
        <h2>{title}</h2>
        <Button variant="quiet" onClick={leave}>
          {t('common:cancel', 'Cancel')}
        </Button>
        <p className="event-form-note">{t('common:fields_marked_*_are_required', 'Fields marked * are required')}</p>
      </header>
      <section>{children}</section>
      <footer className="event-editor-footer">
        <Button
          disabled={!canSave}
          onClick={() => {
            save()
            leave()
          }}
        >
          {t('common:save', 'Save')}
        </Button>
      </footer>
    </article>
  )
}
