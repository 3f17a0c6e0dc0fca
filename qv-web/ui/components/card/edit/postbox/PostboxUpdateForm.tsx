import { useTranslation } from 'react-i18next'
import { EditFrame } from '../../../editing/EditFrame'
import { EditScreenItem, EditScreenSheet } from '../../../editing/EditScreenItem'
import { useCardValues } from '../../../editing/useCardValues'
import { MediaCardSettingsSection } from '../post/MediaCardSettingsSection'
import { useCardEdit } from '../useCardEdit'
import { PostboxForm } from './PostboxForm'

/** Edits the channels and prompts of a postbox. */
export default function PostboxUpdateForm() {
  const { t } = useTranslation()
  const isEmpty = useCardValues().state.aliases?.length === 0
  return (
    <EditFrame {...useCardEdit()} title={<h2>{t('common:update_postbox', 'Update Postbox')}</h2>} disableSubmit={isEmpty}>
      <EditScreenSheet>
        <EditScreenItem>
          <PostboxForm />
        </EditScreenItem>
      </EditScreenSheet>
      <MediaCardSettingsSection />
    </EditFrame>
  )
}
