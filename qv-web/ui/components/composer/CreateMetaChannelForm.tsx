import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { Button } from '../../dsc/button/Button'
import { CARD_CHAPTER } from '../card/cardTypes'
import { type Channel, ChannelList } from './ChannelList'
import type { CreateFormProps } from './createFormProps'
import { useCardPlace } from './useCardPlace'

/** Gathers several channels on one card, on which people read them and post into them. */
export default function CreateMetaChannelForm({ chapter, submit, isSending }: CreateFormProps) {
  const { t } = useTranslation()
  const [channels, setChannels] = useState<Channel[]>([])
  const { placeField, submitPlaced } = useCardPlace({ chapter, submit })
  const save = () => submitPlaced({ meta: [], aliases: channels.map(({ url }) => ({ url, type: CARD_CHAPTER })) })
  return (
    <>
      <h3>{t('common:create_meta_channel', 'Create Meta-Channel Card')}</h3>
      <ChannelList channels={channels} onChange={setChannels} />
      {placeField}
      <Button className="create-form-submit" disabled={channels.length === 0} loading={isSending} onClick={save}>
        {t('common:global.verbs.save', 'Save')}
      </Button>
    </>
  )
}
