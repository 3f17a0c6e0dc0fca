import type { TFunction } from 'i18next'
import { IS_QUEST_EDITION } from 'qv-core/config/appConfig'
import { compact } from 'qv-core/utilities/objects'
import type { MenuItem } from '../../../dsc/menu/menuItem'
import { canUpdateField } from '../cardRights'
import { CARD_DYNAMIC, CARD_EVENT, CARD_GROUP, CARD_IMAGE } from '../cardTypes'
import { type ContentCard, getAliasedGroup } from '../contentCard'

/** What the menu of a card can do. */
export interface CardActions {
  edit(): void
  notifyMembers(): void
  optimize(): void
  move(): void
  editTags(): void
  archive(): void
  unarchive(): void
  delete(): void
  editTickets(): void
  report(): void
  bookmark(): void
  removeBookmark(): void
  suggestEdit(): void
  viewPost(): void
  download(): void
}

interface CardMenuEntry {
  id: number
  action: keyof CardActions
  title(t: TFunction): string
  iconKey?: string
  isOffered?(card: ContentCard): unknown
  /** On a phone the menu waits below what the entry opens. */
  staysOpen?: boolean
}

const mayEdit = (card: ContentCard) => card.loggedInUserCanEdit
const mayArchive = (card: ContentCard) => mayEdit(card) && canUpdateField(card, 'action_archive')

const isByViewer = ({ author }: ContentCard) => author?.profile?.loggedInUserConnectionStatus === 'isLoggedInUser'

/** The event group whose tickets the card sells. */
export function getTicketGroup(card: ContentCard) {
  const groups = [getAliasedGroup(card), card.type === CARD_DYNAMIC && card.reference?.groupSource]
  return compact(groups).find(({ subtype }) => subtype === CARD_EVENT)
}

const text = (leaf: string, english: string) => (t: TFunction) =>
  t(`common:imports.qvWeb.ui.components.card.contentCard.top_right_list.${leaf}`, english)

const ENTRIES: CardMenuEntry[] = [
  {
    id: 1,
    action: 'edit',
    title: text('edit', 'Edit'),
    iconKey: 'Edit',
    // The card of a group has nothing to edit but the group itself.
    isOffered: (card) => (card.type === CARD_GROUP ? getAliasedGroup(card)?.currentUserIsAdmin : mayEdit(card)),
  },
  {
    id: 8,
    action: 'notifyMembers',
    title: () => 'Notify Members',
    iconKey: 'Announcement',
    isOffered: (card) => mayEdit(card) && card.type === CARD_EVENT,
    staysOpen: true,
  },
  { id: 9, action: 'optimize', title: () => 'Optimize', iconKey: 'Settings', isOffered: mayEdit, staysOpen: true },
  {
    id: 2,
    action: 'move',
    title: text('move', 'Move'),
    iconKey: 'Move',
    isOffered: (card) => mayEdit(card) && canUpdateField(card, 'action_move'),
  },
  {
    id: 10,
    action: 'editTags',
    title: text('edit_tags', 'Edit Tags'),
    iconKey: 'Edit Tags',
    isOffered: (card) => mayEdit(card) && canUpdateField(card, 'action_tag'),
  },
  {
    id: 11,
    action: 'archive',
    title: text('archive', 'Archive'),
    iconKey: 'Archive',
    isOffered: (card) => mayArchive(card) && !card.isArchived,
  },
  {
    id: 12,
    action: 'unarchive',
    title: text('unarchive', 'Unarchive'),
    iconKey: 'Unarchive',
    isOffered: (card) => mayArchive(card) && card.isArchived,
  },
  { id: 3, action: 'delete', title: text('delete', 'Delete'), iconKey: 'Delete', isOffered: mayEdit },
  {
    id: 13,
    action: 'editTickets',
    title: () => 'Edit Tickets',
    iconKey: 'Ticket',
    isOffered: (card) => mayEdit(card) && getTicketGroup(card),
  },
  { id: 4, action: 'report', title: text('report', 'Report'), iconKey: 'Report', isOffered: (card) => !isByViewer(card) },
  {
    id: 5,
    action: 'bookmark',
    title: text('bookmark', 'Bookmark'),
    iconKey: 'Bookmark',
    // Nobody would find them again there.
    isOffered: (card) => !IS_QUEST_EDITION && !card.isBookmarked,
  },
  {
    id: 6,
    action: 'removeBookmark',
    title: text('unbookmark', 'Remove Bookmark'),
    iconKey: 'Remove Bookmark',
    isOffered: (card) => card.isBookmarked,
  },
  {
    id: 14,
    action: 'suggestEdit',
    title: () => 'Suggest Edit',
    iconKey: 'Edit',
    isOffered: (card) => card.currentUserCanSuggestEdit,
  },
  { id: 7, action: 'viewPost', title: text('view_post', 'View Post'), iconKey: 'Share', isOffered: () => !IS_QUEST_EDITION },
  {
    id: 15,
    action: 'download',
    title: () => 'Download',
    iconKey: 'Duplicate',
    isOffered: (card) => card.type === CARD_IMAGE && card.media?.thumb,
  },
]

/** What the viewer may do with a card, as entries of its menu. */
export const getTopRightList = (card: ContentCard, actions: CardActions, t: TFunction): MenuItem[] =>
  ENTRIES.filter(({ isOffered }) => !isOffered || isOffered(card)).map(({ id, action, title, iconKey, staysOpen }) => ({
    id,
    title: title(t),
    iconKey,
    to: action === 'viewPost' ? `/c/${card.url}` : undefined,
    onClick: actions[action],
    onClose: staysOpen ? () => undefined : undefined,
  }))
