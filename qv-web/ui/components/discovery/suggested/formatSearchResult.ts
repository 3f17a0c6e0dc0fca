import type { TFunction } from 'i18next'
import type { UserFragment } from 'qv-core/graphql/user/generated/fragments'
import { logger } from 'qv-core/services/logger'
import { compact } from 'qv-core/utilities/objects'
import { showsAuthor } from '../../card/cardPresentation'
import { getDisplayReferenceTypes, getReferenceHeaderItems } from '../../card/cardReference'
import { CARD_CHANNEL, CARD_CHAPTER } from '../../card/cardTypes'
import type { ContentCard } from '../../card/contentCard'
import { getPostTypeLabel } from '../../card/postTypeLabel'
import type { Group } from '../../group/group'
import type { EntityOf, SearchEntity } from '../../search/searchHits'

const log = logger('search')

type GroupChannel = NonNullable<NonNullable<NonNullable<Group['channelsBook']>['children']>[number]>
export type Channel = Omit<GroupChannel, 'reference'> & {
  type: typeof CARD_CHANNEL
  reference: Partial<NonNullable<GroupChannel['reference']>> & { groupSource: Pick<Group, 'profile'> }
}
type Card = ContentCard | Channel | EntityOf<'ContentCard'>

/** Everything that can be suggested or found. */
export type SuggestedEntity = UserFragment | Group | Card | SearchEntity

/** The data of a row, with details that distinguish results of the same name. */
interface SearchResult {
  resultType: string
  title?: string | null
  subtitle?: string | null
  img?: string | null
  /** Where a card was posted. */
  reference?: string | null
  author?: string | null
}

/** The row for a person, group or card; false for anything else. */
export function formatSearchResult(entity: SuggestedEntity | null | undefined, t: TFunction): SearchResult | false {
  switch (entity?.__typename) {
    case 'User':
      if (entity.profile) return { resultType: t('common:global.nouns.profile', 'Profile'), ...ofProfile(entity.profile) }
      log.warn('Bad User Data:', entity)
      return false
    case 'Group':
      if (entity.profile?.full_name) return { resultType: t('common:global.nouns.group', 'Group'), ...ofProfile(entity.profile) }
      log.warn('Bad Group Data:', entity)
      return false
    case 'ContentCard':
      return ofCard(entity as ContentCard, t)
    default:
      return false
  }
}

interface Profile {
  full_name?: string | null
  short_bio?: string | null
  picture?: string | null
}

const ofProfile = ({ full_name, short_bio, picture }: Profile) => ({ title: full_name, subtitle: short_bio, img: picture })

/** Only search results include the picture of a card's book. */
interface WithBookPicture {
  reference?: { bookSource?: { media?: { thumb?: string | null } | null } | null } | null
}

/** Search results have fewer fields than cards in lists, but all that are used here. */
function ofCard(card: ContentCard & WithBookPicture, t: TFunction): SearchResult {
  const { type, title, body, description, media, reference, author } = card
  const book = reference?.bookSource
  if (type === CARD_CHAPTER || type === CARD_CHANNEL) {
    return {
      resultType: t('common:global.nouns.channel', 'Channel'),
      title,
      subtitle: description,
      img: media?.icon || book?.media?.thumb,
      reference: reference?.groupSource?.profile?.full_name || book?.title,
    }
  }
  const locations = getReferenceHeaderItems(t, card, getDisplayReferenceTypes(card, true)) ?? []
  return {
    resultType: getPostTypeLabel(card, t),
    title: title || body,
    subtitle: description,
    img: media?.icon || media?.thumb || book?.media?.thumb,
    reference: locations.map(({ preposition, value }) => compact([preposition, value]).join(' ')).join(' '),
    author: showsAuthor(card) ? author?.profile?.full_name : '',
  }
}
