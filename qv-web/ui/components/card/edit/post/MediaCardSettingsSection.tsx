import { EditFields } from '../../../editing/EditFields'
import { POST_SETTINGS } from './postSettings'

/** How a post is shown, to whom, and what readers may do with it. */
export const MediaCardSettingsSection = () => <EditFields fields={POST_SETTINGS} />
