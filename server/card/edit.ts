import type { ContentCardUpdateInput } from 'qv-core/graphql/generated/schemaTypes'
import { brakes } from '../brake'
import type { Resolvers } from '../context'
import { notifyGuestsOfCancellation, notifyGuestsOfMove } from '../group/eventNotifications'
import { isGroupsOwn } from '../group/shelf'
import { type Formerly, laidOver } from '../laidOver'
import { type CardRecord, cards, type UserRecord } from '../records'
import { demand } from '../refusal'
import { arrangesCard, circleOf, creates, editsCard, isAuthor, looksAfter, postOf, seesCard } from '../rights'
import { moment } from '../store/moment'
import {
  adoptCards,
  attachBook,
  attachCard,
  attachChapter,
  attachLibrary,
  attachShelf,
  authorNamed,
  demandNoLoop,
  demandWelcome,
  tellMentioned,
} from './attach'
import { forgetAuthor, newAnonymity } from './author'
import { editedCard, findCard, isContainer, seenCard } from './card'
import { changesFrom } from './changes'
import { isNewsCard } from './feeds'
import { demandPlaces } from './postings'
import { copyCard, moveCard, placeBetween, removeCard, subtree } from './tree'
import { decidedPart, resetChildren, settle } from './writersChoice'

const FIXED_TYPES = ['platform', 'formspec']

/** A post may turn into one of another kind that is wanted in its place; what holds cards stays what it is. */
function newType(user: UserRecord, card: CardRecord, type: string | null | undefined): string | undefined {
  if (!type || type === card.type) return undefined
  const isPost = (each: CardRecord) => !isContainer(each) && !FIXED_TYPES.includes(each.type)
  demand(isPost(card) && isPost({ ...card, type }), 'The kind of this card is fixed.')
  demand(creates(user, type), 'You may not create this.')
  const place = cards.get(card.parent)
  if (place) demandWelcome(user, { ...card, type }, place)
  return type
}

function newAuthor(user: UserRecord, card: CardRecord, id: string | null | undefined): string | undefined {
  if (!id || id === card.author) return undefined
  demand(!card.isAnonymous || isAuthor(user, card), "An anonymous post can't be given to another author.")
  return authorNamed(user, id)
}

function newShortCode(card: CardRecord, code: string | null | undefined): string | undefined {
  const wanted = code?.trim().toUpperCase()
  if (!wanted || wanted === card.shortCode) return undefined
  demand(!cards.first({ shortCode: wanted }), 'This code is taken.')
  return wanted
}

const GROUPS_OWN = 'This belongs to the group, and goes only with it.'

function updateCard(
  user: UserRecord,
  { cardID, cardUrl, deleteCard, ...sent }: ContentCardUpdateInput,
  formerly: Formerly<ContentCardUpdateInput>,
): CardRecord {
  const address = cardID ?? cardUrl
  const card = editedCard(user, address ?? cards.first({ shortCode: sent.shortCode ?? '' })?._id)
  if (deleteCard) {
    demand(!isGroupsOwn(card), GROUPS_OWN)
    notifyGuestsOfCancellation(user, card)
    removeCard(card)
    return card
  }
  const input = decidedPart(sent, card.type, arrangesCard(user, card), cards.get(card.parent))
  const store = (members: typeof input) => changesFrom(members, card)
  const changes = laidOver(card, { user, input, store, ...formerly })
  const top = input.pinned ? cards.first({ parent: card.parent }, '-rankOrder') : undefined
  const changed = cards.update(card._id, {
    ...changes,
    type: newType(user, card, sent.type),
    shortCode: address ? newShortCode(card, input.shortCode) : undefined,
    isAnonymous: newAnonymity(user, card, sent.displaySocialHeaders),
    author: newAuthor(user, card, sent.authorID),
    // An administrator who saves a reported card has reviewed it: everybody sees it again.
    flags: card.flags && looksAfter(user, card) ? 0 : undefined,
    // Lists in hand's order begin with the highest place.
    rankOrder: top && top._id !== card._id ? (top.rankOrder ?? 0) + 1 : changes.rankOrder,
    date: { ...card.date, ...changes.date, last_update: moment() },
  })
  demandNoLoop(changed)
  demandPlaces(card, changed)
  if (input.aliases || input.mobilizationSettings) adoptCards(user, changed)
  if (changed.isAnonymous && !card.isAnonymous) forgetAuthor(card)
  tellMentioned(changed, card)
  notifyGuestsOfMove(user, card, changed)
  return changed
}

/**
 * Keeps anybody from filling the lists of all others, or the disk with copies of what is long. What everybody finds among the news
 * counts most, and what comes with a copy least.
 */
function counted(user: UserRecord, made: CardRecord): CardRecord {
  const all = subtree(made)
  const weights: number[] = all.map((card) => (isNewsCard(card) && circleOf(card) === 'public' ? 1 : 0.2))
  brakes.posts.takeFor(
    user,
    weights.reduce((sum, weight) => sum + weight / 10),
    looksAfter(user, made),
  )
  brakes.writtenLetters.takeFor(user, JSON.stringify(all).length)
  return made
}

/** A card that can be taken elsewhere: what stands behind a post goes with it alone. */
function looseCard(user: UserRecord, url: string): CardRecord {
  const card = editedCard(user, url)
  demand(postOf(card) === card, 'This belongs to a post. Please take that one.')
  return card
}

/** A copy has what the user sees. */
const copyFor = (user: UserRecord, card: CardRecord, place: CardRecord | undefined) =>
  copyCard(card, place, { keeps: (each) => seesCard(user, each) }).copy

/** What others have said below a card was said to its readers: only who looks after the place takes it to other ones. */
function demandReaders(user: UserRecord, card: CardRecord, place: CardRecord, isCopy: boolean) {
  const isAlone = subtree(card).every(({ author, commentCount }) => author === card.author && (isCopy || !commentCount))
  demand(
    isAlone || arrangesCard(user, card) || ['public', circleOf(place)].includes(circleOf(card)),
    'Others have answered here. Only an administrator of this place can show it to other readers.',
  )
}

export const editResolvers: Resolvers = {
  Mutation: {
    attachedCard: (_, { input }, { user }) => counted(user, attachCard(user, input)),
    attachedChapter: (_, { input }, { user }) => counted(user, attachChapter(user, input)),
    attachedBook: (_, { input }, { user }) => counted(user, attachBook(user, input)),
    attachedShelf: (_, { input }, { user }) => counted(user, attachShelf(user, input)),
    attachedLibrary: (_, { input }, { user }) => attachLibrary(user, input),
    attachedTextCard: (_, { input: { ownerID, ...input } }, { user }) =>
      counted(user, attachCard(user, { ...input, type: 'text', authorID: ownerID })),

    updateCard: (_, { input, ...formerly }, { user }) => updateCard(user, input, formerly),

    moveCard(_, { cardUrl, newParentUrl, duplicate }, { user }) {
      const card = looseCard(user, cardUrl)
      const place = seenCard(user, newParentUrl)
      demandWelcome(user, card, place)
      // A group's shelf may stand in a library.
      demand(duplicate || card.type === 'shelf' || !isGroupsOwn(card), GROUPS_OWN)
      demandReaders(user, card, place, duplicate === true)
      const moved = settle(user, duplicate ? counted(user, copyFor(user, card, place)) : moveCard(card, place))
      demandNoLoop(moved)
      return moved
    },
    duplicateCardWithChildren(_, { url }, { user }) {
      const card = looseCard(user, url)
      const place = cards.get(card.parent)
      if (place) demandWelcome(user, card, place)
      return settle(user, counted(user, copyFor(user, card, place)))
    },
    updateCardRankOrder(_, { cardUrl, leftSiblingUrl, rightSiblingUrl, index }, { user }) {
      const card = seenCard(user, cardUrl)
      const place = cards.get(card.parent)
      demand(place && editsCard(user, place), 'You may not change this order.')
      const others =
        typeof index === 'number' ? cards.list({ parent: place._id }, { order: 'rankOrder' }).filter((each) => each !== card) : []
      const left = findCard(leftSiblingUrl) ?? others[(index ?? 0) - 1]
      const right = findCard(rightSiblingUrl) ?? others[index ?? 0]
      const { siblings, ...placed } = placeBetween(card, left, right)
      return { ...placed, siblings, updatedSiblings: siblings.length > 0 }
    },
    archiveCard(_, { cardUrl, unarchive }, { user }) {
      const card = editedCard(user, cardUrl)
      demand(unarchive || !isGroupsOwn(card), GROUPS_OWN)
      return cards.update(card._id, { isArchived: !unarchive })
    },

    /** The targets that fail are those that the caller may not change. */
    runBulkCardJob(_, { input: { targets } }, { user }) {
      const ids = (targets ?? []).filter((id) => id !== null)
      const open = cards.getAll(ids).filter((card) => editsCard(user, card))
      return { updated: open.flatMap(resetChildren), failedTargets: ids.filter((id) => !open.some(({ _id }) => _id === id)) }
    },
  },
}
