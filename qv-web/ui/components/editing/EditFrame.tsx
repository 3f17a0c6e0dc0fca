import type { ReactNode } from 'react'
import { useTranslation } from 'react-i18next'
import { Button } from '../../dsc/button/Button'
import { DarkAdminHeader } from './DarkAdminHeader'
import { EditScreenHeader, type EditScreenHeaderProps } from './EditScreenHeader'
import { type EditScreenTab, EditScreenTabs } from './EditScreenTabs'
import { useCardValues } from './useCardValues'

interface EditFrameProps extends EditScreenHeaderProps {
  /** Stands in the bar. Without it the card is renamed there. */
  title?: ReactNode
  /** In place of `children`. */
  tabs?: EditScreenTab[]
  defaultTab?: string
}

/** The frame of the editors of cards: the bar, then what a kind asks for, and the button that saves it. */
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
