import type { UpdateCardMutationVariables } from 'qv-core/graphql/card/generated/mutations'
import type { LibraryCardToEditQuery } from 'qv-core/graphql/card/generated/queries'
import type { AliasItemInput, UpdateCustomFieldsInput } from 'qv-core/graphql/generated/schemaTypes'
import { getActiveVoteTypes } from '../../voting/voteTypes'
import { CARD_BOOK, CARD_CHAPTER, CARD_LINK, CARD_SHELF } from '../cardTypes'
import { getMajorVersion } from '../cardVersion'
import type { ContentCard } from '../contentCard'

type LibraryCard = NonNullable<LibraryCardToEditQuery['cardByUrl']>

/** A card with as much of it as somebody has loaded: what is absent is unknown, what is null is empty. */
export type EditedCard = Pick<ContentCard, '_id'> &
  Partial<Omit<ContentCard & LibraryCard, 'library_settings'>> & { library_settings?: Partial<LibraryCard['library_settings']> }

type Sent = UpdateCardMutationVariables
type Settings = NonNullable<LibraryCard['library_settings']>

/** What a form shows and changes of a card. It holds no member that is unknown, until somebody writes it. */
export interface CardEditState
  extends Omit<Sent, 'cardID' | 'authorID' | 'aliases' | 'customFields' | 'cardAggregation' | 'tagAggregation'> {
  author?: ContentCard['author']
  aliases?: AliasItemInput[]
  customFields?: UpdateCustomFieldsInput & { values: NonNullable<UpdateCustomFieldsInput['values']> }
  cardAggregation?: NonNullable<Settings['cardAggregation']>
  tagAggregation?: NonNullable<Settings['tagAggregation']>
}

const LIBRARY_CARDS: readonly (string | null | undefined)[] = [CARD_SHELF, CARD_BOOK, CARD_CHAPTER]

/** Whether the card holds others, and settings for them. */
export const isLibraryCard = ({ type }: { type?: string | null }) => LIBRARY_CARDS.includes(type)

/** Settings that a form takes over, with what stands for an empty one. */
const SETTINGS = {
  allowLabels: false,
  allowPostbox: false,
  postboxRoleWhiteList: [],
  postTypes: null,
  filterTypes: null,
  defaultFilter: null,
  viewTypes: [],
  defaultViewType: null,
  displayReference: null,
  displaySocialHeaders: null,
  displayInNewsfeed: null,
  showCreateChildren: null,
  showResourceHeader: null,
  accessRoleWhitelist: [],
  protectionLevel: 'unset',
  cardAggregation: [],
  tagAggregation: [],
}

const OWN = ['prompt', 'showTitle', 'shortTitle', 'verticalScrolling', 'inheritSurveyAnswers', 'isTemplate'] as const

/** A member of a part of the card; undefined when it isn't known. */
function read<Part extends object, Name extends keyof Part, Empty>(part: Part | null | undefined, name: Name, empty: Empty) {
  const value = part === null ? null : part?.[name]
  return value === null ? empty : (value as Exclude<Part[Name], null> | undefined)
}

const known = <Members extends object>(members: Members) =>
  Object.fromEntries(Object.entries(members).filter(([, value]) => value !== undefined)) as Members

/** A post without buttons of its own has those of its chapter. */
function getEngagementTypes(card: EditedCard) {
  const own = read(card.library_settings, 'engagementTypes', null)
  return own || isLibraryCard(card) ? own : (card.reference?.chapterSource?.library_settings?.engagementTypes ?? own)
}

/** Some lists name only the kind of an alias. */
function getAliases({ aliases }: EditedCard): CardEditState['aliases'] {
  const found = aliases === null ? [] : aliases
  return found?.every((alias) => 'url' in alias) ? (found as AliasItemInput[]) : undefined
}

/** What the card answers to its library's questions. */
function getAnswers({ customFields, rootLibrary }: EditedCard): CardEditState['customFields'] {
  const set = rootLibrary && customFields?.find(({ parent }) => parent?._id === rootLibrary._id)
  return set ? { parentUrl: rootLibrary.url, values: (set.values ?? []).map(({ __typename, ...answer }) => answer) } : undefined
}

/** What the forms begin with. */
export function getEditState(card: EditedCard): CardEditState {
  const { vs, type, title, links, media, label, library_settings, vote_settings, sendNotifications } = card
  const isOld = vs !== undefined && getMajorVersion(vs) < 1
  const settings = Object.entries(SETTINGS).map(([name, empty]) => [name, read(library_settings, name as keyof Settings, empty)])
  return known({
    ...Object.fromEntries(OWN.map((name) => [name, card[name]])),
    ...Object.fromEntries(settings),
    author: card.author,
    title: isOld && type === CARD_LINK ? '' : title,
    linkTitle: isOld ? title : read(links, 'title', null),
    body: read(card, 'body', ''),
    description: read(card, 'description', ''),
    link: read(links, 'source', ''),
    mediaIcon: read(media, 'icon', ''),
    mediaThumb: read(media, 'thumb', ''),
    labelText: read(label, 'text', ''),
    removeLabel: label === undefined ? undefined : !label,
    voteTypes: vote_settings === undefined ? undefined : getActiveVoteTypes(vote_settings),
    engagementTypes: getEngagementTypes(card),
    sendNotifications: sendNotifications === undefined ? undefined : sendNotifications || null,
    rankOrder: card.rankOrder === undefined ? undefined : card.rankOrder || null,
    canMembersSuggestEdits: card.canMembersSuggestEdits ?? card.currentUserCanSuggestEdit,
    aliases: getAliases(card),
    customFields: getAnswers(card),
  })
}
