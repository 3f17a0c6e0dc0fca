import type { TFunction } from 'i18next'
import { getOptionalPostTypes } from 'qv-core/config/brandedConfig'
import { DEFAULT_POST_TYPES, getCardKind } from '../card/cardKinds'
import { ANY_CARD_TYPE, CARD_MOBILIZE, CARD_TEXT, CARD_TYPES, CARD_VOLUNTEER } from '../card/cardTypes'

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

/** What somebody posts, in words. */
export const getTypeLabel = (type: string, t: TFunction): string =>
  t(`common:global.constants.cards.types.${getCardKind({ type }).label ?? type}`)
