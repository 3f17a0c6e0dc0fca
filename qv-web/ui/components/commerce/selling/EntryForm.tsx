import type { ReactNode } from 'react'
import { useTranslation } from 'react-i18next'
import { Button } from '../../../dsc/button/Button'
import { IconButton } from '../../../dsc/button/IconButton'
import { TrashIcon } from '../../../dsc/icons'
import { useGuardedClose } from '../../../dsc/overlay/useCloseGuard'
import { useModal } from '../../../dsc/overlay/useModal'
import { ShopFrame } from '../ShopFrame'

interface EntryFormProps {
  title: string
  cancel: string
  onSubmit(): void
  /** Removes the entry from its list, if it is already there. */
  onDelete?(): void
  children: ReactNode
}

/** The form for one entry of a list, in a modal. */
export function EntryForm({ title, cancel, onSubmit, onDelete, children }: EntryFormProps) {
  const { t } = useTranslation()
  const { closeModal } = useModal()
  const closeGuarded = useGuardedClose(closeModal)
  function remove() {
    onDelete?.()
    closeModal()
  }
  return (
    <form
      noValidate
      onSubmit={(event) => {
        event.preventDefault()
        onSubmit()
      }}
    >
      <ShopFrame
        title={title}
        intro={`${t('common:required_fields', 'Required fields')}*`}
        footer={
          <>
            {onDelete && (
              <IconButton label={t('common:global.verbs.delete', 'Delete')} onClick={remove}>
                <TrashIcon />
              </IconButton>
            )}
            <Button variant="secondary" onClick={closeGuarded}>
              {cancel}
            </Button>
            <Button type="submit">{onDelete ? t('common:done', 'Done') : t('common:add', 'Add')}</Button>
          </>
        }
      >
        {children}
      </ShopFrame>
    </form>
  )
}
