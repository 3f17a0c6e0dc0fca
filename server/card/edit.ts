import type { ContentCardUpdateInput } from 'qv-core/graphql/generated/schemaTypes'
import type { Resolvers } from '../api/context'
import { ensure } from '../errors'
import { notifyGuestsOfCancellation, notifyGuestsOfMove } from '../group/eventNotifications'
import { belongsToGroupPage } from '../group/shelf'
import { type EditBase, mergeEdits } from '../input/mergeEdits'
import { rateLimits } from '../limits/rateLimits'
import { audienceKey, canCreate, canEditCard, canManageCard, canViewCard, isAuthor, isCardAdmin, postOf } from '../permissions'
import { type CardRecord, cards, type UserRecord } from '../store/records'
import { timestamp } from '../store/timestamp'
import {
  attachBook,
  attachCard,
  attachChapter,
  attachLibrary,
  attachShelf,
  attachToPost,
  chosenAuthor,
  ensureNoLoop,
  ensurePostAllowed,
  notifyMentioned,
} from './attach'
import { newAnonymity, removeAuthorNotifications } from './author'
import { findCard, getCard, getEditableCard, isContainer } from './card'
import { changesFrom } from './changes'
import { adoptParentSettings, editablePart, resetChildren } from './editableFields'
import { isNewsCard } from './feeds'
import { ensureEnoughPositions } from './postings'
import { copyCard, moveBetween, moveCard, removeCard, subtree } from './tree'

const FIXED_TYPES = ['platform', 'formspec']

/** A post can change to another type of post that its container accepts. Containers keep their type. */
function newType(user: UserRecord, card: CardRecord, type: string | null | undefined): string | undefined {
  if (!type || type === card.type) return undefined
  const isPost = (each: CardRecord) => !isContainer(each) && !FIXED_TYPES.includes(each.type)
  ensure(isPost(card) && isPost({ ...card, type }), "The type of this card can't be changed.")
  ensure(canCreate(user, type), "You can't create this.")
  const parent = cards.get(card.parent)
  if (parent) ensurePostAllowed(user, { ...card, type }, parent)
  return type
}

function newAuthor(user: UserRecord, card: CardRecord, id: string | null | undefined): string | undefined {
  if (!id || id === card.author) return undefined
  ensure(!card.isAnonymous || isAuthor(user, card), "An anonymous post can't be given to another author.")
  return chosenAuthor(user, id)
}

function newShortCode(card: CardRecord, code: string | null | undefined): string | undefined {
  const shortCode = code?.trim().toUpperCase()
  if (!shortCode || shortCode === card.shortCode) return undefined
  ensure(!cards.first({ shortCode: shortCode }), 'This code is taken.')
  return shortCode
}

/** The types of posts with pictures, and of the entries in their lists. */
const PICTURE_TYPES: Record<string, string> = { image: 'alias_image', image_square: 'alias_square_image', story: 'alias_image' }

/** An image post stores a single picture only as its thumbnail. This adds it to the empty list, so that all pictures can be merged. */
function listPictures<Fields extends Partial<CardRecord>>(fields: Fields, card: CardRecord): Fields {
  const type = PICTURE_TYPES[card.type]
  const url = (fields.media ?? card.media)?.thumb
  return type && url && fields.aliases?.length === 0 ? { ...fields, aliases: [{ url, type }] } : fields
}

/** Converts the merged list to the form in which it is stored: the first picture is the thumbnail, and only a story lists a single one. */
function storePictures(changes: Partial<CardRecord>, card: CardRecord): Partial<CardRecord> {
  const { aliases, media = card.media } = changes
  if (!PICTURE_TYPES[card.type] || !aliases) return changes
  const thumb = aliases[0]?.url
  ensure(thumb || !media?.thumb, 'Every picture that you kept has been removed in the meantime. Please choose another one.')
  const hasList = aliases.length > 1 || card.type === 'story'
  return { ...changes, aliases: hasList ? aliases : [], media: { ...media, thumb } }
}

const BELONGS_TO_GROUP = 'This belongs to the group, and can only be deleted together with it.'

/**
 * A container that is as public as what contains it doesn't become public itself. It would stay so when its group or library is made private.
 */
function withoutNeedlessLevel(input: ContentCardUpdateInput, card: CardRecord): ContentCardUpdateInput {
  const inheriting = { ...card, library_settings: { ...card.library_settings, protectionLevel: undefined } }
  const becomesPublic = input.protectionLevel === 'public' && card.library_settings?.protectionLevel !== 'public'
  const isNeedless = becomesPublic && isContainer(card) && card.parent && audienceKey(inheriting) === 'public'
  return isNeedless ? { ...input, protectionLevel: 'unset' } : input
}

function updateCard(
  user: UserRecord,
  { cardID, cardUrl, deleteCard, ...sent }: ContentCardUpdateInput,
  { before, seen }: EditBase<ContentCardUpdateInput>,
): CardRecord {
  const urlOrId = cardID ?? cardUrl
  const card = getEditableCard(user, urlOrId ?? cards.first({ shortCode: sent.shortCode ?? '' })?._id)
  if (deleteCard) {
    ensure(!belongsToGroupPage(card), BELONGS_TO_GROUP)
    const shelves = cards.list({ parent: card._id, type: 'shelf' })
    ensure(!shelves.some(belongsToGroupPage), 'This library contains groups. Please move them to another library first.')
    notifyGuestsOfCancellation(user, card)
    removeCard(card)
    return card
  }
  const input = editablePart(withoutNeedlessLevel(sent, card), card.type, canManageCard(user, card), cards.get(card.parent))
  const changes = mergeEdits(listPictures({ ...card, aliases: card.aliases ?? [] }, card), {
    user,
    input,
    store: (sentFields) => listPictures(changesFrom(sentFields, card), card),
    // Older clients don't send the previous thumbnail together with the previous list.
    before: before && { mediaThumb: card.media?.thumb, ...before },
    seen,
  })
  const top = input.pinned ? cards.first({ parent: card.parent }, '-rankOrder') : undefined
  const type = newType(user, card, sent.type)
  const changed = cards.update(card._id, {
    ...storePictures(changes, card),
    // Removing the link or file from a post turns it into a text. Readers must not receive them any more.
    ...(type === 'text' && { links: null, media: null }),
    type,
    shortCode: urlOrId ? newShortCode(card, input.shortCode) : undefined,
    isAnonymous: newAnonymity(user, card, sent.displaySocialHeaders),
    author: newAuthor(user, card, sent.authorID),
    // Feeds in manual order begin with the highest `rankOrder`, so this puts a pinned post first.
    rankOrder: top && top._id !== card._id ? (top.rankOrder ?? 0) + 1 : changes.rankOrder,
    date: { ...card.date, ...changes.date, last_update: timestamp() },
  })
  ensureNoLoop(changed)
  ensureEnoughPositions(card, changed)
  if (input.aliases || input.mobilizationSettings) attachToPost(user, changed)
  if (changed.isAnonymous && !card.isAnonymous) removeAuthorNotifications(card)
  notifyMentioned(changed, card)
  notifyGuestsOfMove(user, card, changed)
  return changed
}

/**
 * Rate limits new cards by number and length, so that nobody floods other people's lists or the disk. Public posts in newsfeeds count most.
 * Cards that are copied together with their parent count a tenth.
 */
function limitCreated(user: UserRecord, created: CardRecord): CardRecord {
  const all = subtree(created)
  const weightOf = (card: CardRecord) => (isNewsCard(card) && audienceKey(card) === 'public' ? 1 : 0.2)
  const weight = all.slice(1).reduce((sum, card) => sum + weightOf(card) / 10, weightOf(created))
  rateLimits.posts.consumeFor(user, weight, isCardAdmin(user, created))
  rateLimits.writtenCharacters.consumeFor(user, JSON.stringify(all).length)
  return created
}

/** Cards that belong to a post can only be moved or copied together with it. */
function getMovableCard(user: UserRecord, url: string): CardRecord {
  const card = getEditableCard(user, url)
  ensure(postOf(card) === card, 'This belongs to a post. Please choose the post instead.')
  return card
}

const copyVisible = (user: UserRecord, card: CardRecord, parent: CardRecord | undefined) =>
  copyCard(card, parent, { isCopied: (each) => canViewCard(user, each) }).copy

/**
 * Replies were written for the readers of the card. So only an admin may move a card with replies to a container with other readers, unless
 * the card was public.
 */
function ensureSameReaders(user: UserRecord, card: CardRecord, parent: CardRecord, isCopy: boolean) {
  const hasNoReplies = subtree(card).every(({ author, commentCount }) => author === card.author && (isCopy || !commentCount))
  ensure(
    hasNoReplies || canManageCard(user, card) || ['public', audienceKey(parent)].includes(audienceKey(card)),
    'Others have replied to this. Only an administrator can move it to a place with other readers.',
  )
}

export const editResolvers: Resolvers = {
  Mutation: {
    attachedCard: (_, { input }, { user }) => limitCreated(user, attachCard(user, input)),
    attachedChapter: (_, { input }, { user }) => limitCreated(user, attachChapter(user, input)),
    attachedBook: (_, { input }, { user }) => limitCreated(user, attachBook(user, input)),
    attachedShelf: (_, { input }, { user }) => limitCreated(user, attachShelf(user, input)),
    attachedLibrary: (_, { input }, { user }) => attachLibrary(user, input),
    attachedTextCard: (_, { input: { ownerID, ...input } }, { user }) =>
      limitCreated(user, attachCard(user, { ...input, type: 'text', authorID: ownerID })),

    updateCard: (_, { input, ...base }, { user }) => updateCard(user, input, base),

    moveCard(_, { cardUrl, newParentUrl, duplicate }, { user }) {
      const card = getMovableCard(user, cardUrl)
      const parent = getCard(user, newParentUrl)
      ensurePostAllowed(user, card, parent)
      // Cards that belong to a group's page can only be copied, not moved. The exception is the group's shelf, which fits into a library.
      ensure(duplicate || card.type === 'shelf' || !belongsToGroupPage(card), BELONGS_TO_GROUP)
      ensureSameReaders(user, card, parent, duplicate === true)
      const placed = duplicate ? limitCreated(user, copyVisible(user, card, parent)) : moveCard(card, parent)
      const moved = adoptParentSettings(user, placed, card.shelf)
      ensureNoLoop(moved)
      return moved
    },
    duplicateCardWithChildren(_, { url }, { user }) {
      const card = getMovableCard(user, url)
      const parent = cards.get(card.parent)
      if (parent) ensurePostAllowed(user, card, parent)
      return adoptParentSettings(user, limitCreated(user, copyVisible(user, card, parent)))
    },
    updateCardRankOrder(_, { cardUrl, leftSiblingUrl, rightSiblingUrl, index }, { user }) {
      const card = getCard(user, cardUrl)
      const parent = cards.get(card.parent)
      ensure(parent && canEditCard(user, parent), "You can't change this order.")
      const otherSiblings =
        typeof index === 'number' ? cards.list({ parent: parent._id }, { order: 'rankOrder' }).filter((each) => each !== card) : []
      const left = findCard(leftSiblingUrl) ?? otherSiblings[(index ?? 0) - 1]
      const right = findCard(rightSiblingUrl) ?? otherSiblings[index ?? 0]
      const { siblings, ...placed } = moveBetween(card, left, right)
      return { ...placed, siblings, updatedSiblings: siblings.length > 0 }
    },
    archiveCard(_, { cardUrl, unarchive }, { user }) {
      const card = getEditableCard(user, cardUrl)
      ensure(unarchive || !belongsToGroupPage(card), BELONGS_TO_GROUP)
      return cards.update(card._id, { isArchived: !unarchive })
    },

    /** Resets the posts of these chapters to the settings of their chapter. Chapters that the user may not edit are returned as failed. */
    runBulkCardJob(_, { input: { targets } }, { user }) {
      const ids = (targets ?? []).filter((id) => id !== null)
      const editable = cards.getAll(ids).filter((card) => canEditCard(user, card))
      return { updated: editable.flatMap(resetChildren), failedTargets: ids.filter((id) => !editable.some(({ _id }) => _id === id)) }
    },
  },
}
