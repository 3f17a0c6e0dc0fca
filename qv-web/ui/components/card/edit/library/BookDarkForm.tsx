import { AdvancedSettingsContainer } from '../../../editing/AdvancedSettingsContainer'
import { EditFields, permissionsOf } from '../../../editing/EditFields'
import { useCardValues } from '../../../editing/useCardValues'
import { CardCommunityTab } from '../community/CardCommunityTab'
import { type FormTab, LibraryCardForm, OPTIMIZE } from './LibraryCardForm'
import { BOOK_ADVANCED, BOOK_INFO, BOOK_SETTINGS } from './libraryFields'

function BookInfo() {
  const { getFeatureConstraintsForField } = useCardValues()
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

const TABS: FormTab[] = [
  { id: 'Info', permissions: permissionsOf([...BOOK_INFO, ...BOOK_ADVANCED]), content: <BookInfo /> },
  { id: 'Settings', permissions: permissionsOf(BOOK_SETTINGS), content: <EditFields fields={BOOK_SETTINGS} /> },
  OPTIMIZE,
  { id: 'Admin', content: <CardCommunityTab /> },
]

/** The settings of a collection. */
export default function BookDarkForm() {
  return <LibraryCardForm tabs={TABS} initialTabs={['Info', 'Settings', 'Admin']} />
}
