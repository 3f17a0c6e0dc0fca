import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { CARD_CHAPTER } from '../../card/cardTypes'
import { isAliasItem } from '../../card/contentCard'
import { POST_SETTINGS } from '../../card/edit/post/postSettings'
import { SaveButton } from '../../card/edit/SaveButton'
import { useCardEdit } from '../../card/edit/useCardEdit'
import { EditFields } from '../../editing/EditFields'
import { EditScreenHeader } from '../../editing/EditScreenHeader'
import { EditScreenItem, EditScreenSheet } from '../../editing/EditScreenItem'
import { useCardValues } from '../../editing/useCardValues'
import { type Channel, ChannelList } from './ChannelList'

/** Changes which channels stand on a card, and their order. */
export default function UpdateMetaChannelForm() {
  const { t } = useTranslation()
  const { card, handleSubmit, handleClose, isSaving, error } = useCardEdit()
  const { state, handleUpdateState } = useCardValues()
  const [channels, setChannels] = useState(() =>
    (card.aliases ?? [])
      .filter((alias) => alias !== null)
      .filter(isAliasItem)
      .map(({ url, title, item }): Channel => ({ url: url ?? '', name: item?.title || title || '' })),
  )
  const isEmpty = channels.length === 0

  function change(next: Channel[]) {
    setChannels(next)
    // A channel keeps the name that somebody gave it on this card.
    handleUpdateState({ aliases: next.map(({ url }) => state.aliases?.find((alias) => alias.url === url) ?? { url, type: CARD_CHAPTER }) })
  }
  return (
    <>
      <EditScreenHeader {...{ handleSubmit, handleClose, isSaving, error }} disableSubmit={isEmpty}>
        <h2 className="edit-page-title">{t('common:update_meta_channel', 'Update Meta-Channel Card')}</h2>
      </EditScreenHeader>
      <div className="edit-screen-content">
        <EditScreenSheet>
          <EditScreenItem>
            <ChannelList channels={channels} onChange={change} />
          </EditScreenItem>
        </EditScreenSheet>
        <EditFields fields={POST_SETTINGS} />
        {!isEmpty && <SaveButton />}
      </div>
    </>
  )
}
