import { useTranslation } from 'react-i18next'
import { getAliasThumbFallback, usesDefaultAliasThumb } from '../../aliasThumbs'
import { EditFields } from '../fields/EditFields'
import { POST_SETTINGS, VIEW_SETTING } from '../post/postSettings'
import { EditScreenHeader } from '../screen/EditScreenHeader'
import { SaveButton } from '../screen/SaveButton'
import { useCardEdit } from '../useCardEdit'
import { useCardValues } from '../useCardValues'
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
