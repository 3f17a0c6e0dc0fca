import type { Context, Resolvers } from '../api/context'
import { comments, countVisibleComments } from '../conversation/commentRecords'
import { previewOf } from '../input/plainText'
import {
  audienceOf,
  canEditCard,
  canFindCard,
  canPostIn,
  canSuggestEdits,
  canViewComment,
  cardPath,
  groupOfCard,
  hasHiddenAuthor,
  rolesHeldAt,
  showsAuthors,
  type Viewer,
  visibleGroup,
} from '../permissions'
import { type CardRecord, cards } from '../store/records'
import { daysAgo } from '../store/timestamp'
import { resolveAlias, resolveStop } from './alias'
import { visibleAuthor } from './author'
import { cardHref, findCard, findCards, isContainer, newsSetting, redactCard, visibleCards } from './card'
import { below, childrenOf, countPosts } from './children'
import { editableFeatures } from './editableFields'
import { hasMark } from './marks'
import { votes } from './votes'

function votesBelow(card: CardRecord, sinceDays: number | null | undefined): number {
  const { sql, values } = below(card)
  const since = sinceDays ? daysAgo(sinceDays) : ''
  return votes.count({}, { sql: `card IN (SELECT _id FROM cards WHERE ${sql}) AND at >= ?`, values: [...values, since] })
}

/** Readers of these types of cards can ask to become an admin. */
const JOINABLE_TYPES = ['library', 'shelf', 'book']

/** How the viewer can follow the card or request more access to it. */
function actionsFor(viewer: Viewer, card: CardRecord): string[] {
  if (!viewer) return []
  const request = (action: string) => (hasMark('request', viewer, card._id) ? 'cancelJoinRequest' : action)
  if (card.withheld) return [request('memberJoin')]
  const canOfferHelp = JOINABLE_TYPES.includes(card.type) && !canEditCard(viewer, card)
  return [hasMark('follow', viewer, card._id) ? 'unfollow' : 'follow', ...(canOfferHelp ? [request('adminJoin')] : [])]
}

function rolesAt(card: CardRecord) {
  const customRoles = cardPath(card).flatMap(({ library_settings: settings }) => settings?.customRoles ?? [])
  return customRoles.length > 0 ? [{ name: 'admin', url: 'admin' }, ...customRoles] : []
}

const bestBelow = (viewer: Viewer, card: CardRecord) =>
  cards
    .walk({
      ...below(card),
      where: { isArchived: false },
      order: '-rank',
      filter: (each) => !isContainer(each) && canFindCard(viewer, each),
    })
    .next().value

const libraryOf = (viewer: Viewer, card: CardRecord) =>
  redactCard(
    viewer,
    cardPath(card).find(({ type }) => type === 'library'),
  )

/**
 * The card that a library pins to the top of the viewer's home page. A pin for one of the viewer's roles takes precedence over a pin for
 * everybody.
 */
function pinFor(viewer: Viewer, library: CardRecord) {
  const pins = library.library_settings?.dashboardContentItems ?? []
  const viewerRoles = rolesHeldAt(viewer, library)
  return pins.find((pin) => pin?.filter && viewerRoles.includes(pin.filter)) ?? pins.find((pin) => !pin?.filter)
}

type CardFields = NonNullable<Resolvers['ContentCard']>

/** Makes all fields null for a card that the viewer can't view. */
export function viewableOnly({ ContentCard: fields, ...others }: Resolvers): Resolvers {
  if (!fields) return others
  const guarded = Object.entries(fields).map(([name, resolver]) => {
    const resolve = resolver as NonNullable<CardFields['title']>
    return [name, (card: CardRecord, ...rest: [never, Context, never]) => (card.withheld ? null : resolve(card, ...rest))]
  })
  return { ...others, ContentCard: Object.fromEntries(guarded) }
}

/** Fields that are also resolved for a card that the viewer can't view. */
export const publicFields: Resolvers['ContentCard'] = {
  reference: (card) => card,
  group: (card, _, { viewer }) => visibleGroup(viewer, card.group),
  currentViewPermissions(card) {
    const { level, source, roles } = audienceOf(card)
    if (card.withheld) return { level, canUserView: false }
    return { level, canUserView: true, circle: groupOfCard(card)?.profile.full_name ?? source?.title, roles }
  },
  cardActionsAllowed: (card, _, { viewer }) => actionsFor(viewer, card),
  // Never null: without this object, the client would hide the author.
  library_settings: (card) => ({
    ...card.library_settings,
    displaySocialHeaders: isContainer(card) ? showsAuthors(card) : !hasHiddenAuthor(card),
    card,
  }),
  updateFeatureConstraints: (card, _, { viewer }) =>
    viewer && !card.withheld && canEditCard(viewer, card)
      ? editableFeatures(viewer, card)
      : { canEditAllFields: false, featuresUserCanEdit: [] },
}

export const cardFields: Resolvers['ContentCard'] = {
  author: (card, _, { viewer }) => visibleAuthor(viewer, card),
  protectionLevel: (card) => card.library_settings?.protectionLevel ?? 'unset',
  bodyPreview: (card) => previewOf(card.body),
  aliases: (card, _, { viewer }) =>
    card.nodes?.flatMap(({ alias }) => (alias ? resolveStop(viewer, alias) : [])) ??
    (card.aliases ?? []).map((alias) => resolveAlias(viewer, alias)),
  rootLibrary: (card, _, { viewer }) => libraryOf(viewer, card),
  routeUrl: cardHref,
  path: (card) =>
    cardPath(card)
      .map(({ url }) => url)
      .reverse()
      .join('/'),

  children: (card, { sort, restrictType, limit, offset, includeArchived }, { viewer }) =>
    childrenOf(viewer, card, { sortType: sort, types: restrictType, limit, offset, includeArchived }),
  dashfeed: (card, _, { viewer }) => redactCard(viewer, findCard(pinFor(viewer, card)?.url)),
  topContentItem: (card, _, { viewer }) => bestBelow(viewer, card),
  totalChildrenVotes: (card, { sinceDays }) => votesBelow(card, sinceDays),
  postCount: (card, _, { viewer }) => (canEditCard(viewer, card) ? countPosts(card) : null),
  comments: (card, _, { viewer }) =>
    comments.page({
      where: { stream: card._id, parentId: null },
      order: '-publish',
      limit: 50,
      filter: (each) => canViewComment(viewer, each),
    }).results,
  commentCount: (card, _, { viewer }) => (card.commentCount ? countVisibleComments(viewer, { stream: card._id }) : 0),

  rolesAvailable: rolesAt,
  loggedInUserCanEdit: (card, _, { viewer }) => canEditCard(viewer, card),
  currentUserCanSuggestEdit: (card, _, { viewer }) => canSuggestEdits(viewer, card),
  currentUserHasRead: (card, _, { viewer }) => hasMark('read', viewer, card._id),
  isBookmarked: (card, _, { viewer }) => hasMark('bookmark', viewer, card._id),
  isArchived: (card) => card.isArchived ?? false,
  loggedInUserFollows: (card, _, { viewer }) => hasMark('follow', viewer, card._id),
}

const ancestor =
  (type: string) =>
  (card: CardRecord, _: unknown, { viewer }: Context) =>
    card.withheld
      ? null
      : redactCard(
          viewer,
          cardPath(card).find((each) => each.type === type),
        )

/** The source of these resolvers is the card that the reference stands for. */
export const referenceFields: Resolvers['CardReference'] = {
  // The path of a book or chapter would reveal the URLs of its containers.
  href: (card: CardRecord) => (card.withheld && !['shelf', 'library'].includes(card.type) ? `/c/${card.url}` : cardHref(card)),
  coverImage: (card: CardRecord) => (card.withheld ? card : cardPath(card).find(({ media }) => media?.thumb))?.media?.thumb,
  isResource: (card: CardRecord) => {
    const parent = cards.get(cardPath(card).find(({ type }) => type === 'chapter')?.parent)
    return parent !== undefined && parent.type !== 'book'
  },
  chapterSource: ancestor('chapter'),
  bookSource: ancestor('book'),
  shelfSource: ancestor('shelf'),
  librarySource: ancestor('library'),
  groupSource: (card: CardRecord, _, { viewer }) => visibleGroup(viewer, groupOfCard(card)?._id),
}

export const settingsFields: Resolvers['LibrarySettings'] = {
  displayInNewsfeed: ({ card }: { card: CardRecord }) => (isContainer(card) ? newsSetting(card) : card.library_settings?.displayInNewsfeed),
  userCanPost: ({ card }: { card: CardRecord }, _, { viewer }) => !card.withheld && canPostIn(viewer, card),
  cardAggregation: ({ card }: { card: CardRecord }, _, { viewer }) =>
    visibleCards(viewer, findCards(card.library_settings?.cardAggregation)),
}
