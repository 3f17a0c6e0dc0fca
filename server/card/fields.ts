import type { Context, Resolvers } from '../context'
import { comments, readComments } from '../conversation/comment'
import { previewOf } from '../plainText'
import { type CardRecord, cards } from '../records'
import {
  arrangesCard,
  cardPath,
  editsCard,
  findsCard,
  foundGroup,
  groupOfCard,
  hidesAuthor,
  postsInto,
  readersOf,
  rolesHeldAt,
  seesComment,
  showsNames,
  suggestsEdits,
  type Viewer,
} from '../rights'
import { daysAgo } from '../store/moment'
import { resolveAlias } from './alias'
import { authorFor } from './author'
import { cardFor, cardHref, findCard, findCards, isContainer, isFlagged, newsWish, visible } from './card'
import { below, childrenOf, countPosts } from './children'
import { marked } from './marks'
import { votes } from './votes'
import { openFeatures } from './writersChoice'

function votesBelow(card: CardRecord, sinceDays: number | null | undefined): number {
  const { sql, values } = below(card)
  const since = sinceDays ? daysAgo(sinceDays) : ''
  return votes.count({}, { sql: `card IN (SELECT _id FROM cards WHERE ${sql}) AND at >= ?`, values: [...values, since] })
}

/** Who reads one of these can offer to look after it. */
const HELD_IN_COMMON = ['library', 'shelf', 'book']

/** What the viewer may do to come nearer to a card. */
function actionsFor(viewer: Viewer, card: CardRecord): string[] {
  if (!viewer) return []
  const ask = (action: string) => (marked('request', viewer, card._id) ? 'cancelJoinRequest' : action)
  if (card.withheld) return [ask('memberJoin')]
  const wantsHelp = HELD_IN_COMMON.includes(card.type) && !editsCard(viewer, card)
  return [marked('follow', viewer, card._id) ? 'unfollow' : 'follow', ...(wantsHelp ? [ask('adminJoin')] : [])]
}

function rolesAt(card: CardRecord) {
  const own = cardPath(card).flatMap(({ library_settings: settings }) => settings?.customRoles ?? [])
  return own.length > 0 ? [{ name: 'admin', url: 'admin' }, ...own] : []
}

const bestBelow = (viewer: Viewer, card: CardRecord) =>
  cards
    .walk({ ...below(card), where: { isArchived: false }, order: '-rank', keep: (each) => !isContainer(each) && findsCard(viewer, each) })
    .next().value

const libraryOf = (viewer: Viewer, card: CardRecord) =>
  cardFor(
    viewer,
    cardPath(card).find(({ type }) => type === 'library'),
  )

/** What a library has at the top of the viewer's home page: for one of his roles, or else for everybody. */
function pinFor(viewer: Viewer, library: CardRecord) {
  const pins = library.library_settings?.dashboardContentItems ?? []
  const held = rolesHeldAt(viewer, library)
  return pins.find((pin) => pin?.filter && held.includes(pin.filter)) ?? pins.find((pin) => !pin?.filter)
}

type CardFields = NonNullable<Resolvers['ContentCard']>

/** The same answers, but nothing of a card to who may not see it. */
export function wholeOnly({ ContentCard: fields, ...others }: Resolvers): Resolvers {
  if (!fields) return others
  const guarded = Object.entries(fields).map(([name, resolver]) => {
    const answer = resolver as NonNullable<CardFields['title']>
    return [name, (card: CardRecord, ...request: [never, Context, never]) => (card.withheld ? null : answer(card, ...request))]
  })
  return { ...others, ContentCard: Object.fromEntries(guarded) }
}

/** What a viewer learns as well who may not see the card, beside its address. */
export const outerFields: Resolvers['ContentCard'] = {
  reference: (card) => card,
  group: (card, _, { viewer }) => foundGroup(viewer, card.group),
  currentViewPermissions(card) {
    const { level, place, roles } = readersOf(card)
    if (card.withheld) return { level, canUserView: false }
    return { level, canUserView: true, circle: groupOfCard(card)?.profile.full_name ?? place?.title, roles }
  },
  cardActionsAllowed: (card, _, { viewer }) => actionsFor(viewer, card),
  // Never absent: a missing record would hide the author's line.
  library_settings: (card) => ({
    ...card.library_settings,
    displaySocialHeaders: isContainer(card) ? showsNames(card) : !hidesAuthor(card),
    card,
  }),
  updateFeatureConstraints: (card, _, { viewer }) =>
    viewer && !card.withheld && editsCard(viewer, card) ? openFeatures(viewer, card) : { canEditAllFields: false, featuresUserCanEdit: [] },
}

export const cardFields: Resolvers['ContentCard'] = {
  author: (card, _, { viewer }) => authorFor(viewer, card),
  protectionLevel: (card) => card.library_settings?.protectionLevel ?? 'unset',
  bodyPreview: (card) => previewOf(card.body),
  aliases: (card, _, { viewer }) =>
    (card.nodes?.flatMap(({ alias }) => alias ?? []) ?? card.aliases ?? []).map((alias) => resolveAlias(viewer, alias)),
  rootLibrary: (card, _, { viewer }) => libraryOf(viewer, card),
  routeUrl: cardHref,
  path: (card) =>
    cardPath(card)
      .map(({ url }) => url)
      .reverse()
      .join('/'),

  children: (card, { sort, restrictType, limit, offset, includeArchived }, { viewer }) =>
    childrenOf(viewer, card, { sortType: sort, types: restrictType, limit, offset, includeArchived }),
  dashfeed: (card, _, { viewer }) => cardFor(viewer, findCard(pinFor(viewer, card)?.url)),
  topContentItem: (card, _, { viewer }) => bestBelow(viewer, card),
  totalChildrenVotes: (card, { sinceDays }) => votesBelow(card, sinceDays),
  postCount: (card, _, { viewer }) => (editsCard(viewer, card) ? countPosts(card) : null),
  comments: (card, _, { viewer }) =>
    comments.page({ where: { stream: card._id, parentId: null }, order: '-publish', limit: 50, keep: (each) => seesComment(viewer, each) })
      .results,
  commentCount: (card, _, { viewer }) => (card.commentCount ? readComments(viewer, { stream: card._id }) : 0),

  rolesAvailable: rolesAt,
  loggedInUserCanEdit: (card, _, { viewer }) => editsCard(viewer, card),
  currentUserCanSuggestEdit: (card, _, { viewer }) => suggestsEdits(viewer, card),
  currentUserHasRead: (card, _, { viewer }) => marked('read', viewer, card._id),
  isBookmarked: (card, _, { viewer }) => marked('bookmark', viewer, card._id),
  isArchived: (card) => card.isArchived ?? false,
  loggedInUserFollows: (card, _, { viewer }) => marked('follow', viewer, card._id),
  defaultHidden: (card, _, { viewer }) => marked('flag', viewer, card._id) || (isFlagged(card) && !arrangesCard(viewer, card)),
}

const source =
  (type: string) =>
  (card: CardRecord, _: unknown, { viewer }: Context) =>
    card.withheld
      ? null
      : cardFor(
          viewer,
          cardPath(card).find((each) => each.type === type),
        )

/** A reference is made from the card itself. */
export const referenceFields: Resolvers['CardReference'] = {
  // The page of a closed shelf or library tells nothing more than its own address.
  href: (card: CardRecord) => (card.withheld && !['shelf', 'library'].includes(card.type) ? `/c/${card.url}` : cardHref(card)),
  coverImage: (card: CardRecord) => (card.withheld ? card : cardPath(card).find(({ media }) => media?.thumb))?.media?.thumb,
  isResource: (card: CardRecord) => {
    const place = cards.get(cardPath(card).find(({ type }) => type === 'chapter')?.parent)
    return place !== undefined && place.type !== 'book'
  },
  chapterSource: source('chapter'),
  bookSource: source('book'),
  shelfSource: source('shelf'),
  librarySource: source('library'),
  groupSource: (card: CardRecord, _, { viewer }) => foundGroup(viewer, groupOfCard(card)?._id),
}

export const settingsFields: Resolvers['LibrarySettings'] = {
  displayInNewsfeed: ({ card }: { card: CardRecord }) => (isContainer(card) ? newsWish(card) : card.library_settings?.displayInNewsfeed),
  userCanPost: ({ card }: { card: CardRecord }, _, { viewer }) => !card.withheld && postsInto(viewer, card),
  cardAggregation: ({ card }: { card: CardRecord }, _, { viewer }) => visible(viewer, findCards(card.library_settings?.cardAggregation)),
}
