import { useTranslation } from 'react-i18next'
import { Button } from '../../../dsc/button/Button'
import { CARD_META_CHANNEL } from '../../card/cardTypes'
import type { CardEditState } from '../../card/edit/cardEditState'
import { NEWS_SETTING } from '../../card/edit/post/postSettings'
import { EditFields } from '../../editing/EditFields'
import { useDraftState } from '../../editing/FormDraft'
import { CardValuesProvider, getCardValues } from '../../editing/useCardValues'
import { ChannelList } from './ChannelList'
import type { NewPostFormProps } from './newPostFormProps'
import { useCardPosition } from './useCardPosition'

/** Creates a card that combines several channels, for reading and posting. */
export default function CreateMetaChannelForm({ chapter, submit, isSending }: NewPostFormProps) {
  const { t } = useTranslation()
  const [state, setState] = useDraftState<CardEditState>('card', { aliases: [] })
  const { positionField, submitAtPosition } = useCardPosition({ chapter, submit })
  const { aliases = [], displayInNewsfeed } = state
  const values = getCardValues({ type: CARD_META_CHANNEL, state, setState, chapterSettings: chapter?.library_settings })
  return (
    <CardValuesProvider value={values}>
      <h3>{t('common:create_meta_channel', 'Create Meta-Channel Card')}</h3>
      <ChannelList placeholder={t('common:search_channels', 'Search Channels')} />
      {chapter?.loggedInUserCanEdit && <EditFields fields={[NEWS_SETTING]} />}
      {positionField}
      <Button
        className="create-form-submit"
        disabled={aliases.length === 0}
        loading={isSending}
        onClick={() => submitAtPosition({ meta: [], aliases, displayInNewsfeed })}
      >
        {t('common:global.verbs.save', 'Save')}
      </Button>
    </CardValuesProvider>
  )
}
