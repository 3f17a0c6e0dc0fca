import type { ComponentType, ReactNode } from 'react'
import { useTranslation } from 'react-i18next'
import { Button } from '../button/Button'
import { IconButton } from '../button/IconButton'
import { PencilIcon, PlusIcon, TrashIcon } from '../icons'
import type { ModalOptions } from '../overlay/modalTypes'
import { useModal } from '../overlay/useModal'
import './MultiInput.css'

interface EntryEditorProps<Entry> {
  state: Entry
  onChange(entry: Entry): void
}

interface MultiCustomInputProps<Entry, Props extends object> {
  /** One per row. */
  labels: ReactNode[]
  state: Entry[]
  defaultValue?: Entry
  onChange(state: Entry[]): void
  /** The content of a modal for editing an entry. It has to close the modal itself. */
  Component?: ComponentType<Props & EntryEditorProps<Entry>>
  /** Opens an editor for the entry. An alternative to `Component`. */
  openEditor?(entry: Entry, index: number): void
  componentProps?: Props
  modalOptions?: ModalOptions
  label?: string
  buttonText?: string
  className?: string
  hideAddDeleteButtons?: boolean
}

export function MultiCustomInput<Entry, Props extends object>(props: MultiCustomInputProps<Entry, Props>) {
  const { labels, state, defaultValue = {} as Entry, onChange, Component, openEditor, componentProps, modalOptions } = props
  const { label = '', buttonText = '', className = '', hideAddDeleteButtons = false } = props
  const { t } = useTranslation()
  const { newModal } = useModal()

  /** Opens the editor for an entry. The index after the last entry creates a new one. */
  function edit(index: number) {
    const entry = index < state.length ? state[index] : defaultValue
    openEditor?.(entry, index)
    if (!Component) return
    const save = (changed: Entry) => onChange(state.toSpliced(index, 1, changed))
    newModal(<Component {...(componentProps as Props)} state={entry} onChange={save} />, modalOptions)
  }
  const remove = (index: number) => onChange(state.length > 1 ? state.toSpliced(index, 1) : [defaultValue])

  return (
    <section className={`dsc-forms-customInputs-multiCustomInput multi-input ${className}`}>
      {label && <p className="field-label">{label}</p>}
      <ul>
        {labels.map((text, index) => (
          <li key={index} className="multi-input-entry">
            <span>{text}</span>
            <IconButton label={t('common:global.verbs.edit', 'Edit')} onClick={() => edit(index)}>
              <PencilIcon />
            </IconButton>
            {!hideAddDeleteButtons && (
              <IconButton label={t('common:global.verbs.delete', 'Delete')} onClick={() => remove(index)}>
                <TrashIcon />
              </IconButton>
            )}
          </li>
        ))}
      </ul>
      {!hideAddDeleteButtons && (
        <Button variant="quiet" icon={<PlusIcon />} onClick={() => edit(state.length)}>
          {buttonText || t('common:global.verbs.add', 'Add')}
        </Button>
      )}
    </section>
  )
}
