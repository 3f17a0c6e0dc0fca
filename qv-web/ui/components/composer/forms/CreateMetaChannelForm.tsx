import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { Button } from '../../../dsc/button/Button'
import { CARD_CHAPTER, CARD_META_CHANNEL } from '../../card/cardTypes'
import type { CardEditState } from '../../card/edit/cardEditState'
import { NEWS_SETTING } from '../../card/edit/post/postSettings'
import { EditFields } from '../../editing/EditFields'
import { CardValuesProvider, getCardValues } from '../../editing/useCardValues'
import { type Channel, ChannelList } from './ChannelList'
import type { NewPostFormProps } from './newPostFormProps'
import { useCardPlace } from './useCardPlace'

/** Gathers several channels on one card, on which people read them and post into them. */
export default function CreateMetaChannelForm({ chapter, submit, isSending }: NewPostFormProps) {
  const { t } = useTranslation()
  const [channels, setChannels] = useState<Channel[]>([])
  const [settings, setSettings] = useState<Pick<CardEditState, 'displayInNewsfeed'>>({})
  const { placeField, submitPlaced } = useCardPlace({ chapter, submit })
  const save = () => submitPlaced({ ...settings, meta: [], aliases: channels.map(({ url }) => ({ url, type: CARD_CHAPTER })) })
  const values = getCardValues({
    type: CARD_META_CHANNEL,
    state: settings,
    setState: setSettings,
    chapterSettings: chapter?.library_settings,
  })
  return (
    <CardValuesProvider value={values}>
      <h3>{t('common:create_meta_channel', 'Create Meta-Channel Card')}</h3>
      <ChannelList channels={channels} onChange={setChannels} />
      {chapter?.loggedInUserCanEdit && <EditFields fields={[NEWS_SETTING]} />}
      {placeField}
      <Button className="create-form-submit" disabled={channels.length === 0} loading={isSending} onClick={save}>
        {t('common:global.verbs.save', 'Save')}
      </Button>
    </CardValuesProvider>
  )
}
