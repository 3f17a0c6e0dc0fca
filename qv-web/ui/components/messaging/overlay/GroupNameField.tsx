import { ACCEPTED_IMAGE_TYPES } from 'qv-core/utilities/fileTypes'
import { useTranslation } from 'react-i18next'
import { LoaderBar } from '../../../dsc/feedback/LoaderBar'
import { CameraIcon } from '../../../dsc/icons'
import { Avatar } from '../../../dsc/image/Avatar'
import { TextField } from '../../../dsc/input/TextField'
import { useConfirmBeforeClosing } from '../../../dsc/overlay/useCloseGuard'
import { useFileUpload } from '../../../dsc/upload/useFileUpload'
import { useMessagingActions, useMessagingState } from '../MessagingProvider'
import './GroupNameField.css'

/** The name and picture of a conversation with several people. */
export function GroupNameField() {
  const { t } = useTranslation()
  const { groupName, fileUrl, messageOverlay, selectedThreadData } = useMessagingState()
  const { setGroupName, setFileUrl } = useMessagingActions()
  const { handleFileSelect, isLoading, error } = useFileUpload({ fileType: ACCEPTED_IMAGE_TYPES, onUpload: (url) => setFileUrl(url!) })
  const edited = messageOverlay === 'edit' ? selectedThreadData : undefined
  const picture = fileUrl || edited?.displayIcon
  useConfirmBeforeClosing(fileUrl !== '' || groupName !== (edited?.displayName ?? ''))

  return (
    <div className="group-name">
      <LoaderBar isLoading={isLoading} error={error} />
      <button
        type="button"
        className="group-name-picture"
        aria-label={t('common:imports.qvWeb.ui.components.messaging.messageOverlay.choose_picture', 'Choose a picture')}
        aria-busy={isLoading}
        onClick={handleFileSelect}
      >
        {picture ? <Avatar picture={picture} size={50} /> : <CameraIcon />}
      </button>
      <TextField maxLength={256} placeholder="Enter New Group Name..." value={groupName} onChange={setGroupName} />
    </div>
  )
}
