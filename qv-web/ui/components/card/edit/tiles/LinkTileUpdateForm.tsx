import { useTranslation } from 'react-i18next'
import { EditFrame } from '../../../editing/EditFrame'
import { useCardValues } from '../../../editing/useCardValues'
import { getAliasThumbFallback, usesDefaultAliasThumb } from '../../aliases/aliasThumbs'
import { MediaCardSettingsSection } from '../post/MediaCardSettingsSection'
import { useCardEdit } from '../useCardEdit'
import { type EditedTile, getEditedTileDisplay, isValidTile, withTypedLink } from './editedTile'
import { LinkTileFields } from './LinkTileFields'

/** Edits the links of a tile card, their order and appearance. */
export default function LinkTileUpdateForm() {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.card.updateCard.linkTileUpdateForm' })
  const { card, ...edit } = useCardEdit()
  const { state, getFeatureConstraintsForField } = useCardValues()
  const isValid = withTypedLink(state).aliases?.every(isValidTile) ?? true
  const getUnusedDefault = (tile: EditedTile) =>
    usesDefaultAliasThumb(tile, tile, card, getEditedTileDisplay(tile).ownPicture)
      ? undefined
      : getAliasThumbFallback(tile, tile, tile.item ?? tile.group)
  return (
    <EditFrame {...edit} disableSubmit={!isValid} title={<h2>{t('tiled_links', 'Link tiles')}</h2>}>
      <LinkTileFields getUnusedDefault={getUnusedDefault} offersGenerators={Boolean(getFeatureConstraintsForField('rankOrder'))} />
      <MediaCardSettingsSection />
    </EditFrame>
  )
}
