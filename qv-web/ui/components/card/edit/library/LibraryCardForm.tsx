import { compact } from 'qv-core/utilities/objects'
import type { ReactNode } from 'react'
import { useTranslation } from 'react-i18next'
import type { EditedCard } from '../cardEditState'
import { CardCommunityTab } from '../community/CardCommunityTab'
import { EditFields, rightsOf } from '../fields/EditFields'
import { AdvancedSettingsContainer } from '../screen/AdvancedSettingsContainer'
import { DarkAdminHeader } from '../screen/DarkAdminHeader'
import { EditScreenTabs } from '../screen/EditScreenTabs'
import { SaveButton } from '../screen/SaveButton'
import { useCardEdit } from '../useCardEdit'
import { BulkActions } from './BulkActions'
import { CardOptimize } from './CardOptimize'
import { CHAPTER_ADVANCED, CHAPTER_INFO, CHAPTER_SETTINGS } from './chapterFields'
import { BOOK_ADVANCED, BOOK_INFO, BOOK_SETTINGS, SHELF_INFO, SHELF_SETTINGS } from './libraryFields'

interface FormTab {
  id: 'Info' | 'Settings' | 'Optimize' | 'Admin'
  /** The tab is there for who may change one of these; without them, for everybody. */
  rights?: readonly string[]
  isOffered?(card: EditedCard): boolean
  content: ReactNode
}

const OPTIMIZE: FormTab = {
  id: 'Optimize',
  isOffered: ({ rootLibrary }) => Boolean(rootLibrary?.library_settings?.customSignupFields?.length),
  content: <CardOptimize />,
}

/** Nobody gets to the advanced settings for the sake of the others. */
const SETTINGS_BEHIND = ['sendNotifications', 'filterTypes', 'viewTypes', 'engagementTypes', 'postTypes', 'displayReference']
const ADVANCED_RIGHTS = [...SETTINGS_BEHIND, 'isTemplate', 'displayInNewsfeed', 'showTitle']

function ChapterSettingsTab() {
  const { getFeatureConstraintsForField } = useCardEdit()
  return (
    <>
      <EditFields fields={CHAPTER_SETTINGS} />
      {ADVANCED_RIGHTS.some(getFeatureConstraintsForField) && (
        <>
          <AdvancedSettingsContainer>
            <EditFields fields={CHAPTER_ADVANCED} />
          </AdvancedSettingsContainer>
          <BulkActions />
        </>
      )}
    </>
  )
}

function BookInfo() {
  const { getFeatureConstraintsForField } = useCardEdit()
  return (
    <>
      <EditFields fields={BOOK_INFO} />
      {getFeatureConstraintsForField('displayReference') && (
        <AdvancedSettingsContainer>
          <EditFields fields={BOOK_ADVANCED} />
        </AdvancedSettingsContainer>
      )}
    </>
  )
}

const CHAPTER_TABS: FormTab[] = [
  { id: 'Info', rights: rightsOf(CHAPTER_INFO), content: <EditFields fields={CHAPTER_INFO} /> },
  {
    id: 'Settings',
    rights: [...rightsOf(CHAPTER_SETTINGS), ...rightsOf(CHAPTER_ADVANCED), 'postboxRoleWhiteList', 'showTitle', 'shortTitle'],
    content: <ChapterSettingsTab />,
  },
  { id: 'Admin', content: <CardCommunityTab /> },
]

const BOOK_TABS: FormTab[] = [
  { id: 'Info', rights: rightsOf([...BOOK_INFO, ...BOOK_ADVANCED]), content: <BookInfo /> },
  { id: 'Settings', rights: rightsOf(BOOK_SETTINGS), content: <EditFields fields={BOOK_SETTINGS} /> },
  OPTIMIZE,
  { id: 'Admin', content: <CardCommunityTab /> },
]

const SHELF_TABS: FormTab[] = [
  { id: 'Info', rights: rightsOf(SHELF_INFO), content: <EditFields fields={SHELF_INFO} /> },
  OPTIMIZE,
  { id: 'Settings', rights: rightsOf(SHELF_SETTINGS), content: <EditFields fields={SHELF_SETTINGS} /> },
  { id: 'Admin', content: <CardCommunityTab showAdminAnnouncement /> },
]

interface LibraryCardFormProps {
  tabs: readonly FormTab[]
  /** The first of these that is there is open at first. */
  opensOn: readonly FormTab['id'][]
}

function LibraryCardForm({ tabs, opensOn }: LibraryCardFormProps) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.card.tabs' })
  const { card, state, getFeatureConstraintsForField, handleUpdateState, handleSubmit, handleClose, isSaving, error } = useCardEdit()
  const labels = {
    Info: t('info', 'Info'),
    Settings: t('settings', 'Settings'),
    Optimize: t('optimize', 'Optimize'),
    Admin: t('admin', 'Admin'),
  }
  const offered = tabs.filter(
    ({ rights, isOffered }) => (!rights || rights.some(getFeatureConstraintsForField)) && (!isOffered || isOffered(card)),
  )
  const [defaultTab] = compact(opensOn.map((id) => offered.find((tab) => tab.id === id)))
  return (
    <>
      <DarkAdminHeader
        {...{ handleSubmit, handleClose, isSaving, error }}
        inputTarget="title"
        inputValue={state.title}
        handleChange={({ target }) => handleUpdateState({ title: target.value })}
      />
      <EditScreenTabs
        defaultTab={defaultTab.id}
        tabs={offered.map(({ id, content }) => ({
          id,
          label: labels[id],
          render: () => (
            <>
              {content}
              <SaveButton />
            </>
          ),
        }))}
      />
    </>
  )
}

export const ChapterDarkForm = () => <LibraryCardForm tabs={CHAPTER_TABS} opensOn={['Info', 'Settings', 'Admin']} />
export const BookDarkForm = () => <LibraryCardForm tabs={BOOK_TABS} opensOn={['Info', 'Settings', 'Admin']} />
export const ShelfDarkForm = () => <LibraryCardForm tabs={SHELF_TABS} opensOn={['Info', 'Admin']} />
