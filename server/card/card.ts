import type { Context, Resolvers } from '../context'
import { type CardRecord, cards, groups, type StoredAlias, type UserRecord, users } from '../records'
import { cardPath, cardSight, editsCard, findsGroup, groupOfCard, postsInto, seesCard, type Viewer } from '../rights'
import { marked } from './marks'

/** The card as the viewer may know it: whole, by its name and pictures, or by its address alone. */
export function cardFor(viewer: Viewer, card: CardRecord | undefined): CardRecord | null {
  if (!card) return null
  const sight = cardSight(viewer, card)
  if (sight === 'whole') return card
  const { _id, url, vs, type, subtype, parent, shelf, group, protectionLevel, library_settings } = card
  const withheld = { _id, url, vs, type, subtype, parent, shelf, group, protectionLevel, author: null }
  if (sight === 'nothing') return withheld
  return { ...withheld, title: card.title, media: card.media, library_settings: { protectionLevel: library_settings?.protectionLevel } }
}

/** The cards of a list that the viewer may see whole. */
export const visible = (viewer: Viewer, list: CardRecord[]) => list.filter((card) => seesCard(viewer, card))

/** Screens name a card by its url, and in links of old by its `_id`. */
export const findCard = (address: string | null | undefined) => cards.first({ url: address ?? '' }) ?? cards.get(address)

const POST_LEVEL = ['library', 'shelf', 'book', 'chapter']
export const isContainer = (card: CardRecord) => POST_LEVEL.includes(card.type)

/** The path at which the client opens the card. */
export function cardHref(card: CardRecord): string {
  const path = cardPath(card)
  const at = (type: string) => path.find((each) => each.type === type)?.url
  if (!isContainer(card)) return `/c/${card.url}`
  if (card.type === 'library') return `/l/${card.url}`
  return `/${['s', at('shelf'), ...(card.type === 'shelf' ? [] : [at('book'), card.type === 'chapter' ? card.url : ''])].join('/')}`
}

const CARDLESS_ALIASES = ['alias_external_link', 'alias_generator', 'alias_image', 'alias_square_image']

/** What an alias points at, as the viewer may see it. */
function resolveAlias(viewer: Viewer, alias: StoredAlias) {
  switch (alias.type) {
    case 'alias_user':
      return { __typename: 'UserAliasHandle', ...alias, user: users.get(alias.url) }
    case 'alias_group':
    case 'group': {
      const group = groups.get(alias.url)
      return { __typename: 'GroupAliasHandle', ...alias, group: group && findsGroup(viewer, group) ? group : null }
    }
    case 'alias_message_thread':
      return { __typename: 'MessageThreadAliasHandle', ...alias, thread: { _id: alias.url } }
    default:
      return {
        __typename: 'AliasItem',
        ...alias,
        item: CARDLESS_ALIASES.includes(alias.type ?? '') ? null : cardFor(viewer, findCard(alias.url)),
      }
  }
}

/** Posts made as "Anonymous" show their author to himself and to those who edit the place. */
function authorFor(viewer: Viewer, card: CardRecord): UserRecord | null {
  const author = users.get(card.author) ?? null
  const shown = ownOrInherited(card, 'displaySocialHeaders')
  if (shown !== false || isContainer(card) || editsCard(viewer, card)) return author
  return null
}

/** A post without a setting of its own takes that of its chapter. */
function ownOrInherited(card: CardRecord, name: 'displaySocialHeaders') {
  return card.library_settings?.[name] ?? (isContainer(card) ? null : cards.get(card.parent)?.library_settings?.[name])
}

export const cardFields: Resolvers['ContentCard'] = {
  author: (card, _, { viewer }) => authorFor(viewer, card),
  group: (card) => groups.get(card.group),
  // Never absent: a missing record would hide the author's line.
  library_settings: (card) => ({ ...card.library_settings, displaySocialHeaders: ownOrInherited(card, 'displaySocialHeaders'), card }),
  aliases: (card, _, { viewer }) => (card.aliases ?? []).map((alias) => resolveAlias(viewer, alias)),
  reference: (card) => card,
  rootLibrary: (card, _, { viewer }) => cardFor(viewer, cardPath(card).at(-1)),
  routeUrl: cardHref,
  path: (card) =>
    cardPath(card)
      .map((each) => each.url)
      .reverse()
      .join('/'),
  loggedInUserCanEdit: (card, _, { viewer }) => editsCard(viewer, card),
  currentUserCanSuggestEdit: (card, _, { viewer }) => Boolean(viewer && card.canMembersSuggestEdits && seesCard(viewer, card)),
  currentViewPermissions: (card, _, { viewer }) => ({ level: card.protectionLevel ?? 'unset', canUserView: seesCard(viewer, card) }),
  updateFeatureConstraints: (card, _, { viewer }) =>
    editsCard(viewer, card) ? null : { canEditAllFields: false, featuresUserCanEdit: [] },
  currentUserHasRead: (card, _, { viewer }) => marked('read', viewer, card._id),
  isBookmarked: (card, _, { viewer }) => marked('bookmark', viewer, card._id),
  loggedInUserFollows: (card, _, { viewer }) => marked('follow', viewer, card._id),
  defaultHidden: (card) => (card.flags ?? 0) >= 3,
  commentCount: (card) => card.commentCount ?? 0,
}

const source =
  (type: string) =>
  (card: CardRecord, _: unknown, { viewer }: Context) =>
    cardFor(
      viewer,
      cardPath(card).find((each) => each.type === type),
    )

/** A reference is made from the card itself. */
export const referenceFields: Resolvers['CardReference'] = {
  href: cardHref,
  coverImage: (card: CardRecord) => cardPath(card).find((each) => each.media?.thumb)?.media?.thumb,
  isResource: (card: CardRecord) => card.subtype === 'RESOURCE',
  chapterSource: source('chapter'),
  bookSource: source('book'),
  shelfSource: source('shelf'),
  librarySource: source('library'),
  groupSource: (card: CardRecord) => groupOfCard(card),
}

export const settingsFields: Resolvers['LibrarySettings'] = {
  userCanPost: ({ card }: { card: CardRecord }, _, { viewer }) => postsInto(viewer, card),
  cardAggregation: ({ card }: { card: CardRecord }, _, { viewer }) =>
    visible(
      viewer,
      (card.library_settings?.cardAggregation ?? []).map(findCard).filter((each) => each !== undefined),
    ),
}
