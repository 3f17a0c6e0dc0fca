import { type FormEvent, type ReactNode, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { Button } from '../../../dsc/button/Button'
import { useGuardedClose, useIsUploading } from '../../../dsc/overlay/useCloseGuard'
import { useModal } from '../../../dsc/overlay/useModal'
import { type EntryDraft, useEntryDraft } from '../../editing/useEntryDraft'
import './EntryEditor.css'

export interface EntryProps<Entry> {
  entry: EntryDraft<Entry>
  onChange(entry: Entry): void
}

interface EntryEditorProps<Entry> extends EntryProps<Entry> {
  title: string
  children(entry: Entry, change: (changes: Partial<Entry>) => void): ReactNode
}

/** Edits one entry of a list in a dialog. The list changes when the dialog is submitted. */
export function EntryEditor<Entry extends object>({ title, entry, onChange, children }: EntryEditorProps<Entry>) {
  const { t } = useTranslation()
  const { closeModal } = useModal()
  const cancel = useGuardedClose(closeModal)
  const [state, setState] = useState(entry.draft.state)
  useEntryDraft(entry, state)
  const isUploading = useIsUploading()
  function submit(event: FormEvent) {
    event.preventDefault()
    onChange(state)
    closeModal()
  }
  return (
    <form className="entry-editor" onSubmit={submit}>
      <h2>{title}</h2>
      {children(state, (changes) => setState((previous) => ({ ...previous, ...changes })))}
      <footer>
        <Button variant="quiet" onClick={cancel}>
          {t('common:cancel', 'Cancel')}
        </Button>
        <Button type="submit" loading={isUploading}>
          {t('common:submit', 'Submit')}
        </Button>
      </footer>
    </form>
  )
}
