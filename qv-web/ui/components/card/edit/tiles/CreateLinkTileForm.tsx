import { useCurrentUser } from 'qv-core/client/currentUser'
import { ViewType } from 'qv-core/graphql/generated/schemaTypes'
import { useTranslation } from 'react-i18next'
import { Button } from '../../../../dsc/button/Button'
import type { NewPostFormProps } from '../../../composer/forms/newPostFormProps'
import { EditFields } from '../../../editing/EditFields'
import { useDraftState } from '../../../editing/FormDraft'
import { CardValuesProvider, getCardValues } from '../../../editing/useCardValues'
import { getDefaultAliasThumb, isDefaultAliasThumb } from '../../aliases/aliasThumbs'
import { CARD_LINK_TILE } from '../../cardTypes'
import type { CardEditState } from '../cardEditState'
import { NEWS_SETTING } from '../post/postSettings'
import { type EditedTile, isValidTile, withTypedLink } from './editedTile'
import { LinkTileFields } from './LinkTileFields'

const getUnusedDefault = (tile: EditedTile) => (isDefaultAliasThumb(tile) ? undefined : getDefaultAliasThumb(tile.item ?? {}))

/** Creates a set of links, shown as tiles or as a list. */
export default function CreateLinkTileForm({ chapter, title, submit, isSending }: NewPostFormProps) {
  const { t } = useTranslation()
  const { currentUser } = useCurrentUser()
  const [state, setState] = useDraftState<CardEditState>('card', {
    title,
    aliases: [],
    defaultViewType: ViewType.Fullview,
    displayInNewsfeed: false,
  })
  const { aliases = [], defaultViewType, displayInNewsfeed } = withTypedLink(state)
  return (
    <CardValuesProvider value={getCardValues({ type: CARD_LINK_TILE, state, setState })}>
      <h3>{t('common:create_link_tile', 'Create Link Tile')}</h3>
      <LinkTileFields getUnusedDefault={getUnusedDefault} offersGenerators={currentUser?.isUserSuperAdmin === true} />
      {chapter?.loggedInUserCanEdit && <EditFields fields={[NEWS_SETTING]} />}
      <Button
        className="create-form-submit"
        disabled={aliases.length === 0 || !aliases.every(isValidTile)}
        loading={isSending}
        onClick={() => submit({ meta: [], title: state.title, aliases, defaultViewType, displayInNewsfeed })}
      >
        {t('common:global.verbs.create', 'Create')}
      </Button>
    </CardValuesProvider>
  )
}
