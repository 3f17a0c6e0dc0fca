import { useTranslation } from 'react-i18next'
import { MediaCardSettingsSection } from '../../card/edit/post/MediaCardSettingsSection'
import { useCardEdit } from '../../card/edit/useCardEdit'
import { EditFrame } from '../../editing/EditFrame'
import { EditScreenItem, EditScreenSheet } from '../../editing/EditScreenItem'
import { useCardValues } from '../../editing/useCardValues'
import { ChannelList } from './ChannelList'

/** Edits the channels of a card and their order. */
export default function UpdateMetaChannelForm() {
  const { t } = useTranslation()
  const isEmpty = useCardValues().state.aliases?.length === 0
  return (
    <EditFrame {...useCardEdit()} title={<h2>{t('common:update_meta_channel', 'Update Meta-Channel Card')}</h2>} disableSubmit={isEmpty}>
      <EditScreenSheet>
        <EditScreenItem>
          <ChannelList placeholder={t('common:search_channels', 'Search Channels')} />
        </EditScreenItem>
      </EditScreenSheet>
      <MediaCardSettingsSection />
    </EditFrame>
  )
}
