import { CardCommunityTab } from '../../card/edit/community/CardCommunityTab'
import { type FormTab, LibraryCardForm } from '../../card/edit/library/LibraryCardForm'
import { EditFields, rightsOf } from '../../editing/EditFields'
import { LibrarySettingsTab } from './LibrarySettingsTab'
import { LIBRARY_INFO } from './libraryInfo'
import { ADVANCED_RIGHTS, LIBRARY_SETTINGS } from './librarySettings'

const TABS: FormTab[] = [
  { id: 'Info', rights: rightsOf(LIBRARY_INFO), content: <EditFields fields={LIBRARY_INFO} /> },
  {
    id: 'Settings',
    rights: [...rightsOf(LIBRARY_SETTINGS), ...ADVANCED_RIGHTS, 'recommendations', 'customSignupFields'],
    content: <LibrarySettingsTab />,
  },
  { id: 'Admin', content: <CardCommunityTab showCustomRoles /> },
]

/** Changes a library: its name and looks, what its people get, and what it asks of them. */
export default function LibraryDarkForm() {
  return <LibraryCardForm tabs={TABS} opensOn={['Info', 'Settings', 'Admin']} />
}
