import { useCurrentUser } from 'qv-core/client/currentUser'
import { ViewType } from 'qv-core/graphql/generated/schemaTypes'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { Button } from '../../../../dsc/button/Button'
import type { CreateFormProps } from '../../../composer/createFormProps'
import { getDefaultAliasThumb, isDefaultAliasThumb } from '../../aliasThumbs'
import { CARD_LINK_TILE } from '../../cardTypes'
import type { CardEditState } from '../cardEditState'
import { CardValuesProvider, getCardValues } from '../useCardValues'
import type { EditedTile } from './editedTile'
import { LinkTileFields } from './LinkTileFields'

const getOtherDefault = (tile: EditedTile) => (isDefaultAliasThumb(tile) ? undefined : getDefaultAliasThumb(tile.item ?? {}))

/** A set of links, as pictures or as a list. */
export default function CreateLinkTileForm({ title, submit, isSending }: CreateFormProps) {
  const { t } = useTranslation()
  const { currentUser } = useCurrentUser()
  const [state, setState] = useState<CardEditState>({ title, aliases: [], defaultViewType: ViewType.Fullview })
  const { aliases = [], defaultViewType } = state
  return (
    <CardValuesProvider value={getCardValues({ type: CARD_LINK_TILE, state, setState })}>
      <h3>{t('common:create_link_tile', 'Create Link Tile')}</h3>
      <LinkTileFields getOtherDefault={getOtherDefault} offersGenerators={currentUser?.isUserSuperAdmin === true} />
      <Button
        className="create-form-submit"
        disabled={aliases.length === 0}
        loading={isSending}
        onClick={() => submit({ meta: [], title: state.title, aliases, defaultViewType })}
      >
        {t('common:global.verbs.create', 'Create')}
      </Button>
    </CardValuesProvider>
  )
}
