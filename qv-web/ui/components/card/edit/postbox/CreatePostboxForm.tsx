import { useTranslation } from 'react-i18next'
import { Button } from '../../../../dsc/button/Button'
import type { NewPostFormProps } from '../../../composer/forms/newPostFormProps'
import { useCardPosition } from '../../../composer/forms/useCardPosition'
import { EditFields } from '../../../editing/EditFields'
import { useDraftState } from '../../../editing/FormDraft'
import { CardValuesProvider, getCardValues } from '../../../editing/useCardValues'
import { CARD_POSTBOX } from '../../cardTypes'
import type { CardEditState } from '../cardEditState'
import { NEWS_SETTING } from '../post/postSettings'
import { PostboxForm } from './PostboxForm'

/** Creates a postbox, which invites people to post in other channels. */
export default function CreatePostboxForm({ chapter, submit, isSending, ...props }: NewPostFormProps) {
  const { t } = useTranslation()
  const [state, setState] = useDraftState<CardEditState>('card', { title: props.title, aliases: [], displayInNewsfeed: false })
  const { positionField, submitAtPosition } = useCardPosition({ chapter, submit })
  const { title, aliases = [], displayInNewsfeed } = state
  return (
    <CardValuesProvider value={getCardValues({ type: CARD_POSTBOX, state, setState })}>
      <h3>{t('common:create_postbox', 'Create Postbox')}</h3>
      <PostboxForm />
      {chapter?.loggedInUserCanEdit && <EditFields fields={[NEWS_SETTING]} />}
      {positionField}
      <Button
        className="create-form-submit"
        disabled={aliases.length === 0}
        loading={isSending}
        onClick={() => submitAtPosition({ meta: [], title, aliases, displayInNewsfeed })}
      >
        {t('common:global.verbs.create', 'Create')}
      </Button>
    </CardValuesProvider>
  )
}
