import { createOutgoingDraft } from 'qv-core/utilities/outgoingDraft'
import { useOutgoingText } from 'qv-core/utilities/useOutgoingText'
import { type FormEvent, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { PlusIcon } from '../../dsc/icons'
import { useErrorToast } from '../generic/useErrorToast'
import './NewItemField.css'

interface NewItemFieldProps {
  placeholder: string
  maxLength?: number
  /** The title is optional. */
  canBeEmpty?: boolean
  autoFocus?: boolean
  create(title: string): Promise<unknown>
}

/** A field that creates an item with the typed title. After an error the title is restored. */
export function NewItemField({ placeholder, maxLength = 256, canBeEmpty, autoFocus, create }: NewItemFieldProps) {
  const { t } = useTranslation()
  const showError = useErrorToast()
  const [title] = useState(() => createOutgoingDraft())
  const { text, field, isSending, submit } = useOutgoingText(
    title,
    ({ message }) =>
      create(message).catch((error) => {
        showError(error)
        throw error
      }),
    { canBeEmpty },
  )

  function send(event: FormEvent) {
    event.preventDefault()
    submit()
  }
  return (
    <form className="new-item-field" aria-busy={isSending} onSubmit={send}>
      <button type="submit" aria-label={t('common:global.verbs.create', 'Create')}>
        <PlusIcon />
      </button>
      <input
        name="field"
        autoComplete="off"
        // biome-ignore lint/a11y/noAutofocus: the field appears when the user asks for it
        autoFocus={autoFocus}
        maxLength={maxLength}
        placeholder={placeholder}
        aria-label={placeholder}
        value={text}
        onChange={({ target }) => field.onChange(() => target.value)}
      />
    </form>
  )
}
