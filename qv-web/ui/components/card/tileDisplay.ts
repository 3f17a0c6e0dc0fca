import { getDefaultCoverImage } from '../../dsc/image/defaultImages'
import { ALIAS_EXTERNAL_LINK, ALIAS_GENERATOR } from './cardTypes'
import type { AliasOf, CardAlias } from './contentCard'

/** The aliases that a link tile can show. */
export type TileAlias = AliasOf<'AliasItem'> | AliasOf<'GroupAliasHandle'>

export const isTileAlias = (alias: CardAlias | null): alias is TileAlias =>
  alias?.__typename === 'GroupAliasHandle' || (alias?.__typename === 'AliasItem' && alias.item?.isArchived !== true)

const itemOf = (alias: TileAlias) => (alias.__typename === 'AliasItem' ? alias.item : undefined)

function getPicture(alias: TileAlias) {
  if (alias.__typename === 'GroupAliasHandle') return alias.thumb || alias.group?.profile?.coverPhoto || alias.group?.profile?.picture
  const { reference, media } = alias.item ?? {}
  const ofItem = reference ? reference.coverImage : media?.thumb
  // `color` can also hold a picture's URL.
  return alias.thumb || (alias.color?.includes('http') ? alias.color : ofItem)
}

const isExternal = ({ type }: TileAlias) => type === ALIAS_EXTERNAL_LINK || type === ALIAS_GENERATOR

/** The title, link and picture of a tile. */
export function getTileDisplay(alias: TileAlias) {
  const title = alias.title || itemOf(alias)?.title || ''
  const ownPicture = getPicture(alias)
  const route = alias.__typename === 'GroupAliasHandle' ? `/g/${alias.url}` : (itemOf(alias)?.reference?.href ?? '#')
  return {
    title,
    to: isExternal(alias) ? (alias.url ?? '') : route,
    /** If set, the tile has this background colour instead of the picture. */
    color: alias.color?.startsWith('#') ? alias.color : undefined,
    picture: ownPicture || getDefaultCoverImage(title),
    ownPicture,
  }
}
