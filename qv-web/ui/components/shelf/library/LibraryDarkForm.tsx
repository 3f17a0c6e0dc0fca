import { CardCommunityTab } from '../../card/edit/community/CardCommunityTab'
import { type FormTab, LibraryCardForm } from '../../card/edit/library/LibraryCardForm'
import { EditFields, permissionsOf } from '../../editing/EditFields'
import { LibrarySettingsTab } from './LibrarySettingsTab'
import { LIBRARY_INFO } from './libraryInfo'
import { ADVANCED_PERMISSIONS, LIBRARY_SETTINGS } from './librarySettings'

const TABS: FormTab[] = [
  { id: 'Info', permissions: permissionsOf(LIBRARY_INFO), content: <EditFields fields={LIBRARY_INFO} /> },
  {
    id: 'Settings',
    permissions: [...permissionsOf(LIBRARY_SETTINGS), ...ADVANCED_PERMISSIONS, 'recommendations', 'customSignupFields'],
    content: <LibrarySettingsTab />,
  },
  { id: 'Admin', content: <CardCommunityTab showCustomRoles /> },
]

/** The form that edits a library. */
export default function LibraryDarkForm() {
  return <LibraryCardForm tabs={TABS} initialTabs={['Info', 'Settings', 'Admin']} />
}
