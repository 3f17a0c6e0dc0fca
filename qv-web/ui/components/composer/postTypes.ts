import type { TFunction } from 'i18next'
import { getOptionalPostTypes } from 'qv-core/config/brandedConfig'
import {
  ANY_CARD_TYPE,
  CARD_BOOK,
  CARD_CHANNEL,
  CARD_CHAPTER,
  CARD_CREATION,
  CARD_DYNAMIC,
  CARD_HEADER,
  CARD_LIBRARY,
  CARD_LINK_TILE,
  CARD_MAP,
  CARD_MOBILIZE,
  CARD_PLEDGE,
  CARD_POSTBOX,
  CARD_RAINBOW_ROAD,
  CARD_SHELF,
  CARD_STORY,
  CARD_SURVEY,
  CARD_TEXT,
  CARD_TYPES,
  CARD_VOLUNTEER,
  CARD_VOTE_GALLERY,
  DEFAULT_POST_TYPES,
} from '../card/cardTypes'

/** Null allows every type, nothing allows none. */
type AllowedTypes = readonly (string | null)[] | null | undefined

interface Creator {
  canCreate?: readonly (string | null)[] | null
}

export function canCreateCardType(type: string, creator: Creator | null | undefined, allowedTypes: AllowedTypes): boolean {
  if (allowedTypes === null) return true
  const creates = [type, ANY_CARD_TYPE].some((each) => creator?.canCreate?.includes(each))
  return creates && Boolean(allowedTypes?.includes(type))
}

/** The kinds of posts that somebody may write in a place, in the order in which they are offered. */
export function getPostTypes(creator: Creator | null | undefined, allowedTypes: AllowedTypes, optionalTypes = getOptionalPostTypes()) {
  const offered = [...DEFAULT_POST_TYPES, ...(optionalTypes ?? [])]
  return Object.values<string>(CARD_TYPES).filter((type) => offered.includes(type) && canCreateCardType(type, creator, allowedTypes))
}

/** What has a button. Volunteers are found with the form for jobs; a text is there without any. */
export const offeredTypes = (types: readonly string[]) => [
  ...types.filter((type) => type !== CARD_TEXT),
  ...(types.includes(CARD_MOBILIZE) ? [CARD_VOLUNTEER] : []),
]

const NAMES: Record<string, string> = { [CARD_MOBILIZE]: 'mobilize_job_posting', [CARD_VOLUNTEER]: 'mobilize_volunteer_posting' }

/** What somebody posts, in words. */
export const getTypeLabel = (type: string, t: TFunction): string => t(`common:global.constants.cards.types.${NAMES[type] ?? type}`)

/** These arrange or hold others and are no news themselves. */
export const NOT_IN_NEWSFEED_TYPES: readonly (string | null | undefined)[] = [
  CARD_CHANNEL,
  CARD_DYNAMIC,
  CARD_LIBRARY,
  CARD_SHELF,
  CARD_BOOK,
  CARD_CHAPTER,
  CARD_POSTBOX,
  CARD_LINK_TILE,
  CARD_VOTE_GALLERY,
  CARD_HEADER,
  CARD_MAP,
  CARD_PLEDGE,
  CARD_STORY,
  CARD_RAINBOW_ROAD,
  CARD_SURVEY,
  CARD_CREATION,
]
