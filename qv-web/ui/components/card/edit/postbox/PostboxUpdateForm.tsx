import { useTranslation } from 'react-i18next'
import { EditFields } from '../../../editing/EditFields'
import { EditScreenHeader } from '../../../editing/EditScreenHeader'
import { EditScreenItem, EditScreenSheet } from '../../../editing/EditScreenItem'
import { useCardValues } from '../../../editing/useCardValues'
import { POST_SETTINGS } from '../post/postSettings'
import { SaveButton } from '../SaveButton'
import { useCardEdit } from '../useCardEdit'
import { PostboxForm } from './PostboxForm'

/** Changes into which channels a postbox leads, and what it asks for. */
export default function PostboxUpdateForm() {
  const { t } = useTranslation()
  const { handleSubmit, handleClose, isSaving, error } = useCardEdit()
  const isEmpty = useCardValues().state.aliases?.length === 0
  return (
    <>
      <EditScreenHeader {...{ handleSubmit, handleClose, isSaving, error }} disableSubmit={isEmpty}>
        <h2 className="edit-page-title">{t('common:update_postbox', 'Update Postbox')}</h2>
      </EditScreenHeader>
      <div className="edit-screen-content">
        <EditScreenSheet>
          <EditScreenItem>
            <PostboxForm />
          </EditScreenItem>
        </EditScreenSheet>
        <EditFields fields={POST_SETTINGS} />
        {!isEmpty && <SaveButton />}
      </div>
    </>
  )
}
