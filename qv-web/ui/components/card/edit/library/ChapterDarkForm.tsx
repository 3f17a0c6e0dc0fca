import { AdvancedSettingsContainer } from '../../../editing/AdvancedSettingsContainer'
import { EditFields, permissionsOf } from '../../../editing/EditFields'
import { useCardValues } from '../../../editing/useCardValues'
import { CardCommunityTab } from '../community/CardCommunityTab'
import { BulkActions } from './BulkActions'
import { CHAPTER_ADVANCED, CHAPTER_INFO, CHAPTER_SETTINGS } from './chapterFields'
import { type FormTab, LibraryCardForm } from './LibraryCardForm'

/** The advanced settings are only shown to users who may edit at least one of these fields. */
const ADVANCED_PERMISSIONS = [
  'sendNotifications',
  'filterTypes',
  'viewTypes',
  'engagementTypes',
  'postTypes',
  'displayReference',
  'isTemplate',
  'displayInNewsfeed',
  'showTitle',
]

function ChapterSettingsTab() {
  const { getFeatureConstraintsForField } = useCardValues()
  return (
    <>
      <EditFields fields={CHAPTER_SETTINGS} />
      {ADVANCED_PERMISSIONS.some(getFeatureConstraintsForField) && (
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

const TABS: FormTab[] = [
  { id: 'Info', permissions: permissionsOf(CHAPTER_INFO), content: <EditFields fields={CHAPTER_INFO} /> },
  {
    id: 'Settings',
    permissions: [
      ...permissionsOf(CHAPTER_SETTINGS),
      ...permissionsOf(CHAPTER_ADVANCED),
      'postboxRoleWhiteList',
      'showTitle',
      'shortTitle',
    ],
    content: <ChapterSettingsTab />,
  },
  { id: 'Admin', content: <CardCommunityTab /> },
]

/** The settings of a channel. */
export default function ChapterDarkForm() {
  return <LibraryCardForm tabs={TABS} initialTabs={['Info', 'Settings', 'Admin']} />
}
