import type { ReactNode } from 'react'
import { useTranslation } from 'react-i18next'
import { Button } from '../../../dsc/button/Button'
import { useLeave } from '../../../dsc/overlay/useClosing'
import { useModal } from '../../../dsc/overlay/useModal'
import { ShopFrame } from '../ShopFrame'

interface EntryFormProps {
  title: string
  /** It is there already, and changed. */
  isKnown: boolean
  cancel: string
  onSubmit(): void
  children: ReactNode
}

/** The frame in which one entry of a list is written. */
export function EntryForm({ title, isKnown, cancel, onSubmit, children }: EntryFormProps) {
  const { t } = useTranslation('common', { keyPrefix: 'commerce' })
  const leave = useLeave(useModal().closeModal)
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
        footer={
          <>
            <Button variant="secondary" onClick={leave}>
              {cancel}
            </Button>
            <Button type="submit">{isKnown ? t('apply_changes', 'Done') : t('add', 'Add')}</Button>
          </>
        }
      >
        {children}
      </ShopFrame>
    </form>
  )
}
