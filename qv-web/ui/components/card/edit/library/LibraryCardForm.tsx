import { compact } from 'qv-core/utilities/objects'
import type { ReactNode } from 'react'
import { useTranslation } from 'react-i18next'
import { EditFrame } from '../../../editing/EditFrame'
import { useCardValues } from '../../../editing/useCardValues'
import type { EditedCard } from '../cardEditState'
import { useCardEdit } from '../useCardEdit'
import { CardOptimize } from './CardOptimize'

export interface FormTab {
  id: 'Info' | 'Settings' | 'Optimize' | 'Admin'
  /** The tab is shown to users who may edit at least one of these fields; to everybody if not set. */
  permissions?: readonly string[]
  isAvailable?(card: EditedCard): boolean
  content: ReactNode
}

export const OPTIMIZE: FormTab = {
  id: 'Optimize',
  isAvailable: ({ rootLibrary }) => Boolean(rootLibrary?.library_settings?.customSignupFields?.length),
  content: <CardOptimize />,
}

interface LibraryCardFormProps {
  tabs: readonly FormTab[]
  /** The first available one of these tabs is open initially. */
  initialTabs: readonly FormTab['id'][]
}

/** Edits a card that contains other cards. */
export function LibraryCardForm({ tabs, initialTabs }: LibraryCardFormProps) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.card.tabs' })
  const { card, ...edit } = useCardEdit()
  const { getFeatureConstraintsForField } = useCardValues()
  const labels = {
    Info: t('info', 'Info'),
    Settings: t('settings', 'Settings'),
    Optimize: t('optimize', 'Optimize'),
    Admin: t('admin', 'Admin'),
  }
  const offered = tabs.filter(
    ({ permissions, isAvailable }) =>
      (!permissions || permissions.some(getFeatureConstraintsForField)) && (!isAvailable || isAvailable(card)),
  )
  const [defaultTab] = compact(initialTabs.map((id) => offered.find((tab) => tab.id === id)))
  return (
    <EditFrame
      {...edit}
      defaultTab={defaultTab.id}
      tabs={offered.map(({ id, content }) => ({ id, label: labels[id], render: () => content }))}
    />
  )
}
