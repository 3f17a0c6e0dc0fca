import type { TFunction } from 'i18next'
import { getOptionalPostTypes } from 'qv-core/config/brandedConfig'
import { isHero } from '../account/userKinds'
import { DEFAULT_POST_TYPES, getCardKind } from '../card/cardKinds'
import { ANY_CARD_TYPE, CARD_BLOG, CARD_IMAGE, CARD_MOBILIZE, CARD_PLEDGE, CARD_TEXT, CARD_TYPES, CARD_VOLUNTEER } from '../card/cardTypes'

/** Null or an empty list allows every type; where the list isn't known, none is offered. */
type AllowedTypes = readonly (string | null)[] | null | undefined

const allowsAll = (allowedTypes: AllowedTypes) => allowedTypes === null || allowedTypes?.length === 0

type Creator = Parameters<typeof isHero>[0] & {
  canCreate?: readonly (string | null)[] | null
}

/** Jobs, maps and campaigns are nothing for children. */
const HERO_TYPES: readonly string[] = [CARD_TEXT, CARD_IMAGE]

export function canCreateCardType(type: string, creator: Creator | null | undefined, allowedTypes: AllowedTypes): boolean {
  if (allowsAll(allowedTypes)) return true
  const creates = [type, ANY_CARD_TYPE].some((each) => creator?.canCreate?.includes(each))
  return creates && Boolean(allowedTypes?.includes(type))
}

/** The kinds of posts that somebody may write in a place, in the order in which they are offered. */
export function getPostTypes(creator: Creator | null | undefined, allowedTypes: AllowedTypes, optionalTypes = getOptionalPostTypes()) {
  const offered = isHero(creator) ? HERO_TYPES : [...DEFAULT_POST_TYPES, ...(optionalTypes ?? [])]
  return Object.values<string>(CARD_TYPES).filter((type) => offered.includes(type) && canCreateCardType(type, creator, allowedTypes))
}

/** Whether a text alone is a post there. */
export const allowsTextOnly = (allowedTypes: AllowedTypes) => !allowedTypes || allowsAll(allowedTypes) || allowedTypes.includes(CARD_TEXT)

const SINGLE_FORM_TYPES: readonly (string | null)[] = [CARD_PLEDGE, CARD_BLOG]

/** The kind whose form opens by itself, where nothing else can be posted. */
export function getSingleFormType(allowedTypes: AllowedTypes): string | undefined {
  const [type, ...others] = allowedTypes ?? []
  return type && others.length === 0 && SINGLE_FORM_TYPES.includes(type) ? type : undefined
}

/** What has a button. Volunteers are found with the form for jobs; a text is there without any. */
export const offeredTypes = (types: readonly string[]) => [
  ...types.filter((type) => type !== CARD_TEXT),
  ...(types.includes(CARD_MOBILIZE) ? [CARD_VOLUNTEER] : []),
]

/** What somebody posts, in words. */
export const getTypeLabel = (type: string, t: TFunction): string =>
  t(`common:global.constants.cards.types.${getCardKind({ type }).label ?? type}`)

/** What people find in the composer where a type is allowed. */
export const getOfferedLabel = (type: string, t: TFunction): string =>
  type === CARD_TEXT
    ? getTypeLabel(type, t)
    : offeredTypes([type])
        .map((offered) => getTypeLabel(offered, t))
        .join(', ')
