import { EditFields } from '../../../editing/EditFields'
import { POST_SETTINGS } from './postSettings'

/** Edits how and where a post is displayed, and which actions readers have. */
export const MediaCardSettingsSection = () => <EditFields fields={POST_SETTINGS} />
