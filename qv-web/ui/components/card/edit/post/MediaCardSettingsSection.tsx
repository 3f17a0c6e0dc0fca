import { EditFields } from '../../../editing/EditFields'
import { POST_SETTINGS } from './postSettings'

/** Edits how a post is displayed, who can see it, and which actions readers have. */
export const MediaCardSettingsSection = () => <EditFields fields={POST_SETTINGS} />
