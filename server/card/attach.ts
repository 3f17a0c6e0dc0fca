import type {
  AttachedBookInput,
  AttachedChapterInput,
  AttachedLibraryInput,
  AttachedShelfInput,
  ContentCardInput,
  DistinctChannelDestinationInput,
} from 'qv-core/graphql/generated/schemaTypes'
import { mentionsIn } from '../conversation/mentions'
import { forMany } from '../errands'
import { bookOf } from '../group/shelf'
import { noteActivity, noteVisit } from '../group/standing'
import { lookUp } from '../lookUp'
import { followersOf } from '../notification/audience'
import { notify } from '../notification/notify'
import { type CardRecord, cards, groups, type UserRecord, users } from '../records'
import { demand } from '../refusal'
import {
  administersGroup,
  arrangesCard,
  BEHIND_POSTS,
  cardPath,
  creates,
  editsCard,
  foundGroup,
  groupOfCard,
  isSilent,
  isSuperAdmin,
  postsInto,
  seesCard,
} from '../rights'
import { authorFor, isWrittenAnonymously } from './author'
import { CONTAINER_TYPES, ENGAGEMENT, editedCard, findCard, findCards, seenCard } from './card'
import { changesFrom } from './changes'
import { copyTemplate } from './template'
import { addCard, addressFor, fitsInto, freeUrl, moveCard } from './tree'
import { decidedPart, settle } from './writersChoice'

/** Who stands as the author: the person himself, a group that he administers, or for a super administrator anybody. */
export function authorNamed(user: UserRecord, id: string | null | undefined): string {
  if (!id || id === user._id) return user._id
  const group = groups.get(id)
  demand(group ? administersGroup(user, group) : isSuperAdmin(user) && users.get(id), "You can't post in the name of others.")
  return id
}

const CHANNEL_TITLES: Record<string, string> = {
  DISTINCT_JOBS: 'Jobs',
  DISTINCT_VOLUNTEER: 'Volunteering',
  DISTINCT_ACTION_CAMPAIGNS: 'Action campaigns',
  DISTINCT_EVENTS: 'Events',
}

/** The one channel of a group for cards of a kind, made when the first one comes. */
function channelFor(user: UserRecord, { groupId, subtype }: DistinctChannelDestinationInput): CardRecord {
  const group = groups.get(groupId)
  const book = group && bookOf(group, 'CHANNELS')
  const title = lookUp(CHANNEL_TITLES, subtype)
  demand(group && book && title, 'This group has no such channel.')
  const channel = cards.first({ shelf: group.shelf, type: 'chapter', subtype })
  if (channel) return channel
  demand(administersGroup(user, group), 'Only administrators of the group can do this.')
  return addCard(
    { type: 'chapter', subtype, title, author: user._id, library_settings: { displaySocialHeaders: true, engagementTypes: ENGAGEMENT } },
    book,
  )
}

/** Lays the cards that stand behind a post (its pledge, its tasks, its posting) below it: they are as open as the post. */
export function adoptCards(user: UserRecord, card: CardRecord) {
  const efforts = card.mobilizationSettings?.efforts?.map((effort) => effort?.url)
  const aliases = card.aliases?.filter(({ type }) => BEHIND_POSTS.includes(type ?? '')).map(({ url }) => url)
  for (const each of findCards([...(efforts ?? []), ...(aliases ?? [])])) {
    if (each.parent || each._id === card._id || !editsCard(user, each)) continue
    settle(user, moveCard(each, card))
  }
}

const GROUP_FORM = /^group-formspec-(.+)$/

/** A form's card is found by its fixed address, so only who answers for that place makes it. */
function formPlace(user: UserRecord, url: string | null | undefined) {
  const group = groups.get(GROUP_FORM.exec(url ?? '')?.[1])
  demand(url && (isSuperAdmin(user) || (group && administersGroup(user, group))), 'Only administrators can make this form.')
  demand(!findCard(url), 'This form exists already.')
  return { url, group: group?._id }
}

/** A form, or a card that its post will adopt. */
function attachNowhere(user: UserRecord, type: string, input: ContentCardInput): CardRecord {
  demand(type === 'formspec' || BEHIND_POSTS.includes(type), 'Please choose where to post this.')
  demand(creates(user, type), 'You may not create this.')
  const place = type === 'formspec' ? formPlace(user, input.url) : { url: addressFor(user, input) }
  return addCard({ ...changesFrom(decidedPart(input, type, true)), type, author: authorNamed(user, input.authorID), ...place })
}

/** Those of some people who may hear of a card: not its author, nor who has blocked him, whether he is named or not. */
function listenersAmong(ids: readonly string[], card: CardRecord): UserRecord[] {
  const author = users.get(card.author)
  return users.getAll(ids).filter((person) => person !== author && !(author && isSilent(person, author)) && seesCard(person, card))
}

const tellNamed = forMany('named', ({ cardId }: { cardId: string }, id) => {
  const card = cards.get(cardId)
  if (!card) return
  for (const { _id } of listenersAmong([id], card)) notify('CREATE', [_id], { actor: authorFor(undefined, card), card })
})

/** Tells the people whom the text of a card names, unless it has done so `before`. */
export function tellMentioned(card: CardRecord, before?: CardRecord): string[] {
  const known = new Set(mentionsIn(before?.body ?? ''))
  const named = [...new Set(mentionsIn(card.body ?? ''))].filter((id) => !known.has(id))
  tellNamed({ cardId: card._id }, named)
  return named
}

const tellFollower = forMany('newCard', ({ cardId, placeId }: { cardId: string; placeId: string }, follower) => {
  const [card, place] = [cards.get(cardId), cards.get(placeId)]
  if (!card || !place) return
  const group = groupOfCard(place)?._id
  for (const reader of listenersAmong([follower], card))
    notify('attachedCardToChapter', [reader._id], {
      actor: authorFor(undefined, card),
      card,
      chapter: place,
      group: foundGroup(reader, group),
    })
})

/** A new card is news to whom it names, and to who follows its place or anything around that. */
function tellOthers(card: CardRecord, place: CardRecord) {
  const named = tellMentioned(card)
  if (place.sendNotifications === false) return
  const followers = new Set(cardPath(place).flatMap(({ _id }) => followersOf(_id)))
  for (const id of named) followers.delete(id)
  tellFollower({ cardId: card._id, placeId: place._id }, [...followers])
}

type Posted = Pick<CardRecord, 'type'> & Pick<ContentCardInput, 'mobilizationSettings'>

/** What people call a post, and a place in the list of what it takes: a pledge or a job comes as a mobilization for it. */
const postedKind = ({ type, mobilizationSettings }: Posted) =>
  type !== 'mobilization' ? type : mobilizationSettings?.efforts?.some((effort) => effort?.type === 'PLEDGE') ? 'pledge' : 'mobilize'

/** Who edits a place lays there what fits; others post what is wanted. */
export function demandWelcome(user: UserRecord, card: Posted, place: CardRecord) {
  const wanted: readonly string[] = place.library_settings?.postTypes ?? []
  demand(editsCard(user, place) || (postsInto(user, place) && !CONTAINER_TYPES.includes(card.type)), 'You may not post here.')
  const isWanted = wanted.length === 0 || wanted.includes(postedKind(card))
  demand(isWanted || arrangesCard(user, place), 'Posts of this kind are not wanted here.')
}

/** A card that shows the channel in which it lies would show itself there, and so on. */
export function demandNoLoop(card: CardRecord) {
  const places = card.type === 'metachannel' ? cardPath(card).map(({ _id }) => _id) : []
  demand(
    !findCards(card.aliases?.map(({ url }) => url)).some(({ _id }) => places.includes(_id)),
    "A card can't show the channel that it is in.",
  )
}

export function attachCard(user: UserRecord, input: ContentCardInput): CardRecord {
  const type = input.type ?? 'text'
  const { parentUrl, distinctChannelDestination: channel } = input
  const place = parentUrl ? seenCard(user, parentUrl) : channel?.groupId ? channelFor(user, channel) : undefined
  if (!place) {
    const card = attachNowhere(user, type, input)
    adoptCards(user, card)
    return card
  }
  demand(fitsInto(type, place) && type !== 'platform' && type !== 'formspec', "This can't be posted here.")
  demandWelcome(user, { type, mobilizationSettings: input.mobilizationSettings }, place)
  demand(creates(user, type), 'You may not create this.')

  const author = authorNamed(user, input.authorID)
  const content = changesFrom(decidedPart(input, type, arrangesCard(user, place), place))
  const isAnonymous = !CONTAINER_TYPES.includes(type) && isWrittenAnonymously(place, input.displaySocialHeaders)
  const card = addCard({ ...content, type, author, isAnonymous, url: addressFor(user, input) }, place)
  demandNoLoop(card)
  adoptCards(user, card)
  const group = groupOfCard(place)
  if (group) {
    noteActivity(group)
    noteVisit(group, user._id)
  }
  tellOthers(card, place)
  return card
}

/** The template that somebody builds on, if it is open to him. */
function templateAt(user: UserRecord, url: string | null | undefined): CardRecord | undefined {
  if (!url) return undefined
  const template = seenCard(user, url)
  demand(template.isTemplate || editsCard(user, template), 'This is not a template.')
  return template
}

interface Container {
  type: 'book' | 'chapter'
  parentUrl: string
  title: string
  authorID?: string | null
  templateUrl?: string | null
}

/** A new book or chapter, blank or as its template has it. */
function attachContainer(user: UserRecord, { type, parentUrl, title: typed, authorID, templateUrl }: Container): CardRecord {
  const place = editedCard(user, parentUrl)
  demand(creates(user, type), 'You may not create this.')
  const template = templateAt(user, templateUrl)
  const title = typed.trim() || template?.title
  demand(title, 'Please enter a title.')
  const author = authorNamed(user, authorID)
  demand(!template || template.type === type, 'This template is for something else.')
  if (template) {
    const own = { title, url: freeUrl(title) }
    return settle(user, copyTemplate(user, template, place, { own, author }).copy)
  }
  demand(fitsInto(type, place), `A ${type} can't be placed here.`)
  // A group's channel is there for its members to post into.
  const allowPostbox = place.subtype === 'CHANNELS' ? true : undefined
  const engagementTypes = type === 'chapter' && groupOfCard(place) ? ENGAGEMENT : undefined
  return addCard({ type, title, author, library_settings: { displaySocialHeaders: true, allowPostbox, engagementTypes } }, place)
}

export const attachChapter = (user: UserRecord, input: AttachedChapterInput) => attachContainer(user, { type: 'chapter', ...input })

export function attachBook(user: UserRecord, { firstChapter, ...input }: AttachedBookInput): CardRecord {
  const book = attachContainer(user, { type: 'book', ...input })
  if (!input.templateUrl) attachChapter(user, { parentUrl: book.url, title: firstChapter || 'Default', authorID: input.authorID })
  return book
}

export function attachShelf(user: UserRecord, { parentUrl, title, url, authorID, ownerID }: AttachedShelfInput): CardRecord {
  const library = editedCard(user, parentUrl)
  demand(library.type === 'library', 'A shelf belongs in a library.')
  demand(title.trim(), 'Please enter a title.')
  return addCard(
    { type: 'shelf', title: title.trim(), url: freeUrl(url || title), author: authorNamed(user, ownerID ?? authorID) },
    library,
  )
}

export function attachLibrary(user: UserRecord, { url, ...input }: AttachedLibraryInput): CardRecord {
  demand(creates(user, 'library'), 'You may not create libraries.')
  demand(input.title.trim(), 'Please enter a title.')
  return addCard({ ...changesFrom(input), type: 'library', url: freeUrl(url || input.title), author: user._id })
}
