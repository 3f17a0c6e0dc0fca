import { useTranslation } from 'react-i18next'
import { POST_SETTINGS } from '../../card/edit/post/postSettings'
import { useCardEdit } from '../../card/edit/useCardEdit'
import { EditFields } from '../../editing/EditFields'
import { EditFrame } from '../../editing/EditFrame'
import { EditScreenItem, EditScreenSheet } from '../../editing/EditScreenItem'
import { useCardValues } from '../../editing/useCardValues'
import { ChannelList } from './ChannelList'

/** Changes which channels stand on a card, and their order. */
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
      <EditFields fields={POST_SETTINGS} />
    </EditFrame>
  )
}
