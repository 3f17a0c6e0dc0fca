import type {
  AttachedBookInput,
  AttachedChapterInput,
  AttachedLibraryInput,
  AttachedShelfInput,
  ContentCardInput,
  DistinctChannelDestinationInput,
} from 'qv-core/graphql/generated/schemaTypes'
import { mentionsIn } from '../conversation/mentions'
import { ensure } from '../errors'
import { bookOf } from '../group/shelf'
import { recordActivity, recordVisit } from '../group/standing'
import { lookUp } from '../input/lookUp'
import { followersOf } from '../notification/audience'
import { notify } from '../notification/notify'
import {
  canCreate,
  canEditCard,
  canManageCard,
  canPostIn,
  canViewCard,
  cardPath,
  groupOfCard,
  isContentHidden,
  isGroupAdmin,
  isSuperAdmin,
  POST_PART_TYPES,
  visibleGroup,
} from '../permissions'
import { defineJob } from '../scheduling/backgroundJobs'
import { type CardRecord, cards, groups, type UserRecord, users } from '../store/records'
import { isWrittenAnonymously, visibleAuthor } from './author'
import { CONTAINER_TYPES, DEFAULT_ENGAGEMENT, findCard, findCards, getCard, getEditableCard } from './card'
import { changesFrom } from './changes'
import { adoptParentSettings, editablePart } from './editableFields'
import { copyTemplate } from './template'
import { addCard, fitsInto, moveCard, uniqueUrl, urlFor } from './tree'

/** The author to store: the user, a group that they administer, or anybody if the user is a super admin. */
export function chosenAuthor(user: UserRecord, id: string | null | undefined): string {
  if (!id || id === user._id) return user._id
  const group = groups.get(id)
  ensure(group ? isGroupAdmin(user, group) : isSuperAdmin(user) && users.get(id), "You can't post on behalf of others.")
  return id
}

const CHANNEL_TITLES: Record<string, string> = {
  DISTINCT_JOBS: 'Jobs',
  DISTINCT_VOLUNTEER: 'Volunteering',
  DISTINCT_ACTION_CAMPAIGNS: 'Action campaigns',
  DISTINCT_EVENTS: 'Events',
}

/** The group's channel for a type of card, created when it is first needed. */
function channelFor(user: UserRecord, { groupId, subtype }: DistinctChannelDestinationInput): CardRecord {
  const group = groups.get(groupId)
  const book = group && bookOf(group, 'CHANNELS')
  const title = lookUp(CHANNEL_TITLES, subtype)
  ensure(group && book && title, 'This group has no such channel.')
  const channel = cards.first({ shelf: group.shelf, type: 'chapter', subtype })
  if (channel) return channel
  ensure(isGroupAdmin(user, group), 'Only administrators of the group can do this.')
  return addCard(
    {
      type: 'chapter',
      subtype,
      title,
      author: user._id,
      library_settings: { displaySocialHeaders: true, engagementTypes: DEFAULT_ENGAGEMENT },
    },
    book,
  )
}

/** Moves the cards that belong to a post (its pledge, tasks or posting) below it, so that they have the same visibility. */
export function attachToPost(user: UserRecord, card: CardRecord) {
  const efforts = card.mobilizationSettings?.efforts?.map((effort) => effort?.url)
  const aliases = card.aliases?.filter(({ type }) => POST_PART_TYPES.includes(type ?? '')).map(({ url }) => url)
  for (const each of findCards([...(efforts ?? []), ...(aliases ?? [])])) {
    if (each.parent || each._id === card._id || !canEditCard(user, each)) continue
    adoptParentSettings(user, moveCard(each, card))
  }
}

const GROUP_FORM = /^group-formspec-(.+)$/

/** Forms have fixed URLs. A group's admins can create its form, all other forms need a super admin. */
function ensureFormAllowed(user: UserRecord, url: string | null | undefined) {
  const group = groups.get(GROUP_FORM.exec(url ?? '')?.[1])
  ensure(url && (isSuperAdmin(user) || (group && isGroupAdmin(user, group))), 'Only administrators can create this form.')
  ensure(!findCard(url), 'This form already exists.')
  return { url, group: group?._id }
}

/** Creates a form, or a card that will later be attached to its post. */
function attachWithoutParent(user: UserRecord, type: string, input: ContentCardInput): CardRecord {
  ensure(type === 'formspec' || POST_PART_TYPES.includes(type), 'Please choose where to post this.')
  ensure(canCreate(user, type), "You can't create this.")
  const urlAndGroup = type === 'formspec' ? ensureFormAllowed(user, input.url) : { url: urlFor(user, input) }
  return addCard({ ...changesFrom(editablePart(input, type, true)), type, author: chosenAuthor(user, input.authorID), ...urlAndGroup })
}

/** Leaves out the author, people who can't view the card, and people from whom the author is hidden, even if the post is anonymous. */
function recipientsAmong(ids: readonly string[], card: CardRecord): UserRecord[] {
  const author = users.get(card.author)
  return users
    .getAll(ids)
    .filter((person) => person !== author && !(author && isContentHidden(person, author)) && canViewCard(person, card))
}

const notifyMentionedPerson = defineJob('named', ({ cardId }: { cardId: string }, id) => {
  const card = cards.get(cardId)
  if (!card) return
  for (const { _id } of recipientsAmong([id], card)) notify('CREATE', [_id], { actor: visibleAuthor(undefined, card), card })
})

/** Notifies the people mentioned in the text, except those who were already mentioned `before`. */
export function notifyMentioned(card: CardRecord, before?: CardRecord): string[] {
  const earlier = new Set(mentionsIn(before?.body ?? ''))
  const mentioned = [...new Set(mentionsIn(card.body ?? ''))].filter((id) => !earlier.has(id))
  notifyMentionedPerson({ cardId: card._id }, mentioned)
  return mentioned
}

const notifyFollower = defineJob('newCard', ({ cardId, placeId }: { cardId: string; placeId: string }, follower) => {
  const [card, parent] = [cards.get(cardId), cards.get(placeId)]
  if (!card || !parent) return
  const group = groupOfCard(parent)?._id
  for (const reader of recipientsAmong([follower], card))
    notify('attachedCardToChapter', [reader._id], {
      actor: visibleAuthor(undefined, card),
      card,
      chapter: parent,
      group: visibleGroup(reader, group),
    })
})

/** Notifies the mentioned people, and the followers of the container and of everything above it. */
function notifyAboutCard(card: CardRecord, parent: CardRecord) {
  const mentioned = notifyMentioned(card)
  if (parent.sendNotifications === false) return
  const followers = new Set(cardPath(parent).flatMap(({ _id }) => followersOf(_id)))
  for (const id of mentioned) followers.delete(id)
  notifyFollower({ cardId: card._id, placeId: parent._id }, [...followers])
}

type NewPost = Pick<CardRecord, 'type'> & Pick<ContentCardInput, 'mobilizationSettings'>

/** In a container's `postTypes`, pledges and jobs are separate types, although both are cards of the type "mobilization". */
const postTypeOf = ({ type, mobilizationSettings }: NewPost) =>
  type !== 'mobilization' ? type : mobilizationSettings?.efforts?.some((effort) => effort?.type === 'PLEDGE') ? 'pledge' : 'mobilize'

/** Only editors may add containers, and only admins may add types that the container doesn't list. */
export function ensurePostAllowed(user: UserRecord, card: NewPost, parent: CardRecord) {
  const postTypes: readonly string[] = parent.library_settings?.postTypes ?? []
  ensure(canEditCard(user, parent) || (canPostIn(user, parent) && !CONTAINER_TYPES.includes(card.type)), "You can't post here.")
  const isListed = postTypes.length === 0 || postTypes.includes(postTypeOf(card))
  ensure(isListed || canManageCard(user, parent), "This type of post isn't allowed here.")
}

/** A card that shows the channel it is in would contain itself endlessly. */
export function ensureNoLoop(card: CardRecord) {
  const pathIds = card.type === 'metachannel' ? cardPath(card).map(({ _id }) => _id) : []
  ensure(
    !findCards(card.aliases?.map(({ url }) => url)).some(({ _id }) => pathIds.includes(_id)),
    "A card can't show the channel that it is in.",
  )
}

export function attachCard(user: UserRecord, input: ContentCardInput): CardRecord {
  const type = input.type ?? 'text'
  const { parentUrl, distinctChannelDestination: channel } = input
  const parent = parentUrl ? getCard(user, parentUrl) : channel?.groupId ? channelFor(user, channel) : undefined
  if (!parent) {
    const card = attachWithoutParent(user, type, input)
    attachToPost(user, card)
    return card
  }
  ensure(fitsInto(type, parent) && type !== 'platform' && type !== 'formspec', "This can't be posted here.")
  ensurePostAllowed(user, { type, mobilizationSettings: input.mobilizationSettings }, parent)
  ensure(canCreate(user, type), "You can't create this.")

  const author = chosenAuthor(user, input.authorID)
  const content = changesFrom(editablePart(input, type, canManageCard(user, parent), parent))
  const isAnonymous = !CONTAINER_TYPES.includes(type) && isWrittenAnonymously(parent, input.displaySocialHeaders)
  const card = addCard({ ...content, type, author, isAnonymous, url: urlFor(user, input) }, parent)
  ensureNoLoop(card)
  attachToPost(user, card)
  const group = groupOfCard(parent)
  if (group) {
    recordActivity(group)
    recordVisit(group, user._id)
  }
  notifyAboutCard(card, parent)
  return card
}

function templateAt(user: UserRecord, url: string | null | undefined): CardRecord | undefined {
  if (!url) return undefined
  const template = getCard(user, url)
  ensure(template.isTemplate || canEditCard(user, template), 'This is not a template.')
  return template
}

interface Container {
  type: 'book' | 'chapter'
  parentUrl: string
  title: string
  authorID?: string | null
  templateUrl?: string | null
}

/** Adds a book or chapter, empty or copied from a template. */
function attachContainer(user: UserRecord, { type, parentUrl, title: sentTitle, authorID, templateUrl }: Container): CardRecord {
  const parent = getEditableCard(user, parentUrl)
  ensure(canCreate(user, type), "You can't create this.")
  const template = templateAt(user, templateUrl)
  const title = sentTitle.trim() || template?.title
  ensure(title, 'Please enter a title.')
  const author = chosenAuthor(user, authorID)
  ensure(!template || template.type === type, 'This template is for something else.')
  if (template) {
    const changes = { title, url: uniqueUrl(title) }
    return adoptParentSettings(user, copyTemplate(user, template, parent, { changes, author }).copy)
  }
  ensure(fitsInto(type, parent), `A ${type} can't be placed here.`)
  // Members may post in a group's channels by default.
  const allowPostbox = parent.subtype === 'CHANNELS' ? true : undefined
  const engagementTypes = type === 'chapter' && groupOfCard(parent) ? DEFAULT_ENGAGEMENT : undefined
  return addCard({ type, title, author, library_settings: { displaySocialHeaders: true, allowPostbox, engagementTypes } }, parent)
}

export const attachChapter = (user: UserRecord, input: AttachedChapterInput) => attachContainer(user, { type: 'chapter', ...input })

export function attachBook(user: UserRecord, { firstChapter, ...input }: AttachedBookInput): CardRecord {
  const book = attachContainer(user, { type: 'book', ...input })
  if (!input.templateUrl) attachChapter(user, { parentUrl: book.url, title: firstChapter || 'Default', authorID: input.authorID })
  return book
}

export function attachShelf(user: UserRecord, { parentUrl, title, url, authorID, ownerID }: AttachedShelfInput): CardRecord {
  const library = getEditableCard(user, parentUrl)
  ensure(library.type === 'library', 'A shelf belongs in a library.')
  ensure(title.trim(), 'Please enter a title.')
  return addCard(
    { type: 'shelf', title: title.trim(), url: uniqueUrl(url || title), author: chosenAuthor(user, ownerID ?? authorID) },
    library,
  )
}

export function attachLibrary(user: UserRecord, { url, ...input }: AttachedLibraryInput): CardRecord {
  ensure(canCreate(user, 'library'), "You can't create libraries.")
  ensure(input.title.trim(), 'Please enter a title.')
  return addCard({ ...changesFrom(input), type: 'library', url: uniqueUrl(url || input.title), author: user._id })
}
