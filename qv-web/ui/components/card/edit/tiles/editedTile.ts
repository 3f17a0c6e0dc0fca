import type { AliasItemInput } from 'qv-core/graphql/generated/schemaTypes'
import { ICON_CHOICES } from '../../../../dsc/image/iconChoices'
import { isEmptyOrValidUrl } from '../../../../dsc/link/linkTarget'
import type { SearchSource } from '../../../../dsc/select/describeSearchSource'
import { getDefaultAliasThumb, type Tile } from '../../aliases/aliasThumbs'
import { ALIAS_EXTERNAL_LINK, ALIAS_GENERATOR, ALIAS_GROUP } from '../../cardTypes'
import { getTileDisplay, type TileAlias } from '../../tileDisplay'
import type { CardEditState } from '../cardEditState'

/** A tile and its target, as loaded from the server. */
export type EditedTile = AliasItemInput & Tile

const icon = ICON_CHOICES.find(({ name }) => name === 'link')!.value

/** Creates a tile for a card or group from the search. */
export function getTileOf(record: SearchSource): EditedTile {
  const tile = { icon, item: record, thumb: getDefaultAliasThumb(record) }
  return record.__typename === 'Group'
    ? { ...tile, __typename: 'GroupAliasHandle', group: record, url: record._id, type: ALIAS_GROUP, title: record.profile?.full_name }
    : { ...tile, __typename: 'AliasItem', url: record.url, type: record.type, title: record.title }
}

export const isValidTile = ({ type, url }: EditedTile) => type !== ALIAS_EXTERNAL_LINK || isEmptyOrValidUrl(url)

/** Creates a tile for an external URL; undefined if the URL is empty. */
export function createExternalTile(label: string, typedUrl: string): EditedTile | undefined {
  const address = typedUrl.trim()
  if (!address) return undefined
  // A bare "https://" is kept, so that validation rejects it.
  const url = address.replace(/^https?:\/\//, '') || address
  return { __typename: 'AliasItem', icon, url, type: ALIAS_EXTERNAL_LINK, title: label.trim() || address.slice(0, 100), thumb: null }
}

/** Also includes a link that was typed but not added. */
export function withTypedLink({ typedLink, ...state }: CardEditState): CardEditState {
  const tile = typedLink && createExternalTile(typedLink.label, typedLink.address)
  return tile ? { ...state, aliases: [...(state.aliases ?? []), tile] } : state
}

/** Creates a tile that opens the form for a new group, based on a template. */
export const getGeneratorTile = (templateId: string, name: string): EditedTile => ({
  __typename: 'AliasItem',
  icon,
  url: `custom:creategroup:${JSON.stringify({ initialGeneratorAnswers: { templateId } })}`,
  type: ALIAS_GENERATOR,
  title: `Create ${name}`,
  thumb: null,
})

/** Tiles for the same card or group are edited and deleted together. External links aren't, as their URLs may match while being typed. */
const isSame = (tile: EditedTile, other: EditedTile) =>
  tile === other || (tile.type !== ALIAS_EXTERNAL_LINK && tile.url === other.url && tile.type === other.type)

const keys = new WeakMap<EditedTile, string>()
let count = 0

/** A stable React key for a tile, as two tiles can have the same target and URLs change while being typed. */
export function getTileKey(tile: EditedTile) {
  if (!keys.has(tile)) {
    count += 1
    keys.set(tile, `tile-${count}`)
  }
  return keys.get(tile)!
}

function withChanges(tile: EditedTile, changes: Partial<AliasItemInput>) {
  const next = { ...tile, ...changes }
  keys.set(next, getTileKey(tile))
  return next
}

export const updateAliasItem = (tiles: readonly EditedTile[], changed: EditedTile, changes: Partial<AliasItemInput>) =>
  tiles.map((tile) => (isSame(tile, changed) ? withChanges(tile, changes) : tile))

export const deleteAliasItem = (tiles: readonly EditedTile[], removed: EditedTile) => tiles.filter((tile) => !isSame(tile, removed))

export const getEditedTileDisplay = (tile: EditedTile) => getTileDisplay(tile as TileAlias)
