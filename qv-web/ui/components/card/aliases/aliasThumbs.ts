import { ALIAS_EXTERNAL_LINK, ALIAS_GENERATOR, ALIAS_GROUP, CARD_BOOK, CARD_CHAPTER, CARD_SHELF } from '../cardTypes'

// The default picture of a tile is the picture of its target.

type Url = string | null | undefined

interface LinkedRecord {
  __typename?: string
  type?: string | null
  profile?: { coverPhoto?: Url } | null
  media?: { thumb?: Url } | null
  reference?: { coverImage?: Url; groupSource?: LinkedRecord | null; chapterSource?: LinkedRecord | null } | null
}

export interface Tile extends LinkedRecord {
  thumb?: Url
  item?: LinkedRecord | null
  group?: LinkedRecord | null
}

const coverPhoto = (record: LinkedRecord | null | undefined) => record?.profile?.coverPhoto
const mediaThumb = (record: LinkedRecord | null | undefined) => record?.media?.thumb
const coverImage = (record: LinkedRecord | null | undefined) => record?.reference?.coverImage
const groupPhoto = (record: LinkedRecord | null | undefined) => coverPhoto(record?.reference?.groupSource)

const isGroup = ({ __typename }: LinkedRecord) => __typename === 'Group'

/** The default picture of a new tile. */
export function getDefaultAliasThumb(record: LinkedRecord): string | null {
  if (isGroup(record) || record.type === ALIAS_GROUP) return coverPhoto(record) || null
  if (record.type !== CARD_BOOK && record.type !== CARD_CHAPTER) return null
  return mediaThumb(record) || groupPhoto(record) || coverImage(record) || null
}

/** The default picture of an existing tile that is being edited. */
export function getAliasThumbFallback(tile: Tile, alias: Tile, record: LinkedRecord | null | undefined): string | null {
  if (tile.type === ALIAS_GROUP) return coverPhoto(alias.group) || null
  if (tile.type === CARD_BOOK) return mediaThumb(record) || groupPhoto(record) || coverImage(record) || null
  return (tile.type === CARD_CHAPTER && (mediaThumb(record) || coverImage(record))) || null
}

/** Whether a new tile has its default picture. */
export function isDefaultAliasThumb(tile: Tile, chapter?: LinkedRecord | null, group?: LinkedRecord | null): boolean {
  const { type, thumb, item } = tile
  const defaults: Record<string, Url[]> = {
    [ALIAS_GROUP]: [coverPhoto(item)],
    [CARD_BOOK]: [mediaThumb(item), groupPhoto(item)],
    [CARD_CHAPTER]: [mediaThumb(item), groupPhoto(item), coverImage(item)],
    [ALIAS_EXTERNAL_LINK]: [mediaThumb(chapter), coverPhoto(group), null],
    [CARD_SHELF]: [null],
    [ALIAS_GENERATOR]: [null],
  }
  return defaults[type ?? '']?.includes(thumb) ?? false
}

/** Whether an existing tile that is being edited has its default picture. */
export function usesDefaultAliasThumb(tile: Tile, alias: Tile, card: LinkedRecord, picture: Url): boolean {
  const { thumb, item } = alias
  const isDefault: Record<string, boolean> = {
    [ALIAS_GROUP]: [coverPhoto(item), coverPhoto(tile.group), coverPhoto(tile), coverPhoto(alias.group)].includes(picture),
    [CARD_BOOK]: [coverImage(item), groupPhoto(tile)].includes(thumb) || picture === mediaThumb(tile.item),
    [CARD_CHAPTER]: [coverImage(tile), mediaThumb(tile.item), coverImage(item)].includes(picture),
    [ALIAS_EXTERNAL_LINK]: [mediaThumb(card.reference?.chapterSource), groupPhoto(card), null].includes(thumb),
    [CARD_SHELF]: thumb === null,
    [ALIAS_GENERATOR]: thumb === null,
  }
  return isDefault[alias.type ?? ''] ?? false
}
