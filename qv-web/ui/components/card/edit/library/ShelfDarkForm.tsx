import { EditFields, permissionsOf } from '../../../editing/EditFields'
import { CardCommunityTab } from '../community/CardCommunityTab'
import { type FormTab, LibraryCardForm, OPTIMIZE } from './LibraryCardForm'
import { SHELF_INFO, SHELF_SETTINGS } from './libraryFields'

const TABS: FormTab[] = [
  { id: 'Info', permissions: permissionsOf(SHELF_INFO), content: <EditFields fields={SHELF_INFO} /> },
  OPTIMIZE,
  { id: 'Settings', permissions: permissionsOf(SHELF_SETTINGS), content: <EditFields fields={SHELF_SETTINGS} /> },
  { id: 'Admin', content: <CardCommunityTab showAdminAnnouncement /> },
]

/** The settings of a resource library. */
export default function ShelfDarkForm() {
  return <LibraryCardForm tabs={TABS} initialTabs={['Info', 'Admin']} />
}
