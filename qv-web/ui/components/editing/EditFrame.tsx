import type { ReactNode } from 'react'
import { useTranslation } from 'react-i18next'
import { Button } from '../../dsc/button/Button'
import { DarkAdminHeader } from './DarkAdminHeader'
import { EditScreenHeader, type EditScreenHeaderProps } from './EditScreenHeader'
import { type EditScreenTab, EditScreenTabs } from './EditScreenTabs'
import { useCardValues } from './useCardValues'

interface EditFrameProps extends EditScreenHeaderProps {
  /** Shown in the header. Without it, the header has an input for the card's title. */
  title?: ReactNode
  /** Replaces `children`. */
  tabs?: EditScreenTab[]
  defaultTab?: string
}

/** The layout of card editors: header, fields and save button. */
export function EditFrame({ title, tabs, defaultTab = '', children, ...header }: EditFrameProps) {
  const { t } = useTranslation()
  const { state, handleUpdateState } = useCardValues()
  const save = (
    <Button className="edit-screen-save" disabled={header.disableSubmit} loading={header.isSaving} onClick={header.handleSubmit}>
      {t('common:global.verbs.save', 'Save')}
    </Button>
  )
  return (
    <>
      {title ? (
        <EditScreenHeader {...header}>{title}</EditScreenHeader>
      ) : (
        <DarkAdminHeader
          {...header}
          inputTarget="title"
          inputValue={state.title}
          handleChange={({ target }) => handleUpdateState({ title: target.value })}
        />
      )}
      {tabs ? (
        <EditScreenTabs tabs={tabs} defaultTab={defaultTab} end={save} />
      ) : (
        <div className="edit-screen-content">
          {children}
          {save}
        </div>
      )}
    </>
  )
}
