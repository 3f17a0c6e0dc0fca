import type { TFunction } from 'i18next'
import { getOptionalPostTypes } from 'qv-core/config/brandedConfig'
import { isHero } from '../account/userKinds'
import { DEFAULT_POST_TYPES, getCardKind } from '../card/cardKinds'
import { ANY_CARD_TYPE, CARD_BLOG, CARD_IMAGE, CARD_MOBILIZE, CARD_PLEDGE, CARD_TEXT, CARD_TYPES, CARD_VOLUNTEER } from '../card/cardTypes'

/** Null or an empty list allows all types. Undefined means that it isn't loaded, and allows none. */
type AllowedTypes = readonly (string | null)[] | null | undefined

const allowsAll = (allowedTypes: AllowedTypes) => allowedTypes === null || allowedTypes?.length === 0

type Creator = Parameters<typeof isHero>[0] & {
  canCreate?: readonly (string | null)[] | null
}

/** Other types, such as jobs and campaigns, aren't suitable for children. */
const HERO_TYPES: readonly string[] = [CARD_TEXT, CARD_IMAGE]

export function canCreateCardType(type: string, creator: Creator | null | undefined, allowedTypes: AllowedTypes): boolean {
  if (allowsAll(allowedTypes)) return true
  const canCreate = [type, ANY_CARD_TYPE].some((each) => creator?.canCreate?.includes(each))
  return canCreate && Boolean(allowedTypes?.includes(type))
}

/** The types of posts that a user can write in a chapter, in display order. */
export function getPostTypes(creator: Creator | null | undefined, allowedTypes: AllowedTypes, optionalTypes = getOptionalPostTypes()) {
  const offered = isHero(creator) ? HERO_TYPES : [...DEFAULT_POST_TYPES, ...(optionalTypes ?? [])]
  return Object.values<string>(CARD_TYPES).filter((type) => offered.includes(type) && canCreateCardType(type, creator, allowedTypes))
}

/** Whether a post can consist of text only. */
export const allowsTextOnly = (allowedTypes: AllowedTypes) => !allowedTypes || allowsAll(allowedTypes) || allowedTypes.includes(CARD_TEXT)

const SINGLE_FORM_TYPES: readonly (string | null)[] = [CARD_PLEDGE, CARD_BLOG]

/** The type whose form opens immediately, because it is the only one allowed. */
export function getSingleFormType(allowedTypes: AllowedTypes): string | undefined {
  const [type, ...others] = allowedTypes ?? []
  return type && others.length === 0 && SINGLE_FORM_TYPES.includes(type) ? type : undefined
}

/** The types that have a button. Volunteering is a variant of jobs, and text needs no button. */
export const offeredTypes = (types: readonly string[]) => [
  ...types.filter((type) => type !== CARD_TEXT),
  ...(types.includes(CARD_MOBILIZE) ? [CARD_VOLUNTEER] : []),
]

export const getTypeLabel = (type: string, t: TFunction): string =>
  t(`common:global.constants.cards.types.${getCardKind({ type }).label ?? type}`)

/** The labels of the buttons that the composer shows for an allowed type. */
export const getOfferedLabel = (type: string, t: TFunction): string =>
  type === CARD_TEXT
    ? getTypeLabel(type, t)
    : offeredTypes([type])
        .map((offered) => getTypeLabel(offered, t))
        .join(', ')
