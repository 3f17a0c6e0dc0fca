import { useCurrentUser } from 'qv-core/client/currentUser'
import { ViewType } from 'qv-core/graphql/generated/schemaTypes'
import { useTranslation } from 'react-i18next'
import type { Text } from '../../../editing/EditFields'
import { EditScreenItem, EditScreenSheet } from '../../../editing/EditScreenItem'
import { type Choice, LineInput, OneOfInput } from '../../../editing/inputs'
import { useCardValues } from '../../../editing/useCardValues'
import { GroupTemplateSelect } from '../../../group/screens'
import { type EditedTile, getGeneratorTile } from './editedTile'
import { LinkTileEditor } from './LinkTileEditor'
import { SearchSelectList } from './SearchSelectList'

interface LinkTileFieldsProps {
  /** Returns the tile's default picture if the tile currently has another picture. */
  getUnusedDefault(tile: EditedTile): string | null | undefined
  /** Whether tiles that create a group can be added. */
  offersGenerators?: boolean
}

const displayStyle: Text = () => 'Display Style'
const STYLES: Choice[] = [
  { value: ViewType.Fullview, text: (t) => t('common:tiles_with_pictures', 'Tiles with pictures') },
  { value: ViewType.Listview, text: (t) => t('common:list_with_icons', 'List with icons') },
]
const description: Text = () => 'Links description'

/** Edits the tiles of a card and adds new ones. */
export function LinkTileFields({ getUnusedDefault, offersGenerators }: LinkTileFieldsProps) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.card.updateCard.linkTileUpdateForm' })
  const { t: translate } = useTranslation()
  const { currentUser } = useCurrentUser()
  const membershipTitle = currentUser?.membership?.activeLibrary?.title ?? ''
  const { state, chapterSettings, handleUpdateState, getFeatureConstraintsForField } = useCardValues()
  const tiles = state.aliases ?? []
  const viewType = state.defaultViewType ?? chapterSettings?.defaultViewType ?? ViewType.Fullview
  const change = (aliases: EditedTile[]) => handleUpdateState({ aliases })
  const add = (tile: EditedTile) => change([...tiles, tile])
  const canEdit = getFeatureConstraintsForField('aliases')
  return (
    <EditScreenSheet>
      {getFeatureConstraintsForField('defaultViewType') && (
        <EditScreenItem title="Display Style" isShort>
          <OneOfInput field="defaultViewType" choices={STYLES} title={displayStyle} hideTitle defaultValue={viewType} />
        </EditScreenItem>
      )}
      {(viewType === ViewType.Listview || tiles.length > 0) && (
        <EditScreenItem title={t('tiled_links', 'Link tiles')}>
          {viewType === ViewType.Listview && <LineInput field="title" maxLength={256} placeholder={description} />}
          <div inert={!canEdit}>
            <LinkTileEditor tiles={tiles} viewType={viewType} getUnusedDefault={getUnusedDefault} onChange={change} />
          </div>
        </EditScreenItem>
      )}
      {canEdit && (
        <EditScreenItem
          title={t('new_tile_link.title', 'New link')}
          subtitle={t(
            'new_tile_link.subtitle',
            membershipTitle
              ? 'To a shelf, collection, channel or group of {{membershipTitle}}, or to another website'
              : 'To a shelf, collection, channel or group, or to another website',
            { membershipTitle },
          )}
        >
          <SearchSelectList add={add} />
          {offersGenerators && (
            <GroupTemplateSelect
              defaultLabel={translate('common:global.verbs.add_generator', 'Add a button that creates groups from a template')}
              handlePicker={({ target: { value, selectedOptions } }) => value && add(getGeneratorTile(value, selectedOptions[0].text))}
            />
          )}
        </EditScreenItem>
      )}
    </EditScreenSheet>
  )
}
