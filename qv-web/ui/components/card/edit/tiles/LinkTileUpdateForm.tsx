import { useTranslation } from 'react-i18next'
import { EditFields } from '../../../editing/EditFields'
import { EditScreenHeader } from '../../../editing/EditScreenHeader'
import { useCardValues } from '../../../editing/useCardValues'
import { getAliasThumbFallback, usesDefaultAliasThumb } from '../../aliases/aliasThumbs'
import { POST_SETTINGS, VIEW_SETTING } from '../post/postSettings'
import { SaveButton } from '../SaveButton'
import { useCardEdit } from '../useCardEdit'
import { type EditedTile, getEditedLook } from './editedTile'
import { LinkTileFields } from './LinkTileFields'

// How the tiles are shown is asked beside them.
const SETTINGS = POST_SETTINGS.filter((setting) => setting !== VIEW_SETTING)

/** Changes a set of links: where they lead, how they look, and their order. */
export default function LinkTileUpdateForm() {
  const { t } = useTranslation()
  const { card, handleSubmit, handleClose, isSaving, error } = useCardEdit()
  const { getFeatureConstraintsForField } = useCardValues()
  const getOtherDefault = (tile: EditedTile) =>
    usesDefaultAliasThumb(tile, tile, card, getEditedLook(tile).picture)
      ? undefined
      : getAliasThumbFallback(tile, tile, tile.item ?? tile.group)
  return (
    <>
      <EditScreenHeader {...{ handleSubmit, handleClose, isSaving, error }}>
        <h2 className="edit-page-title">
          {t('common:imports.qvWeb.ui.components.card.updateCard.linkTileUpdateForm.tiled_links', 'Link tiles')}
        </h2>
      </EditScreenHeader>
      <div className="edit-screen-content">
        <LinkTileFields getOtherDefault={getOtherDefault} offersGenerators={Boolean(getFeatureConstraintsForField('rankOrder'))} />
        <EditFields fields={SETTINGS} />
        <SaveButton />
      </div>
    </>
  )
}
