import type { TFunction } from 'i18next'
import { IS_QUEST_EDITION } from 'qv-core/config/appConfig'
import { compact } from 'qv-core/utilities/objects'
import type { MenuItem } from '../../../dsc/menu/menuItem'
import { canUpdateField } from '../cardPermissions'
import { CARD_DYNAMIC, CARD_EVENT, CARD_GROUP, CARD_IMAGE } from '../cardTypes'
import { type ContentCard, getAliasedGroup } from '../contentCard'

/** The actions of a card's menu. */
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
  isAvailable?(card: ContentCard): unknown
  /** On phones, the menu stays open below the screen that the entry opens. */
  staysOpen?: boolean
}

const canEdit = (card: ContentCard) => card.loggedInUserCanEdit
const canArchive = (card: ContentCard) => canEdit(card) && canUpdateField(card, 'action_archive')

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
    // A "group" card has no content of its own, so "Edit" opens the group's settings.
    isAvailable: (card) => (card.type === CARD_GROUP ? getAliasedGroup(card)?.currentUserIsAdmin : canEdit(card)),
  },
  {
    id: 8,
    action: 'notifyMembers',
    title: () => 'Notify Members',
    iconKey: 'Announcement',
    isAvailable: (card) => canEdit(card) && card.type === CARD_EVENT,
    staysOpen: true,
  },
  { id: 9, action: 'optimize', title: () => 'Optimize', iconKey: 'Settings', isAvailable: canEdit, staysOpen: true },
  {
    id: 2,
    action: 'move',
    title: text('move', 'Move'),
    iconKey: 'Move',
    isAvailable: (card) => canEdit(card) && canUpdateField(card, 'action_move'),
  },
  {
    id: 10,
    action: 'editTags',
    title: text('edit_tags', 'Edit Tags'),
    iconKey: 'Edit Tags',
    isAvailable: (card) => canEdit(card) && canUpdateField(card, 'action_tag'),
  },
  {
    id: 11,
    action: 'archive',
    title: text('archive', 'Archive'),
    iconKey: 'Archive',
    isAvailable: (card) => canArchive(card) && !card.isArchived,
  },
  {
    id: 12,
    action: 'unarchive',
    title: text('unarchive', 'Unarchive'),
    iconKey: 'Unarchive',
    isAvailable: (card) => canArchive(card) && card.isArchived,
  },
  { id: 3, action: 'delete', title: text('delete', 'Delete'), iconKey: 'Delete', isAvailable: canEdit },
  {
    id: 13,
    action: 'editTickets',
    title: () => 'Edit Tickets',
    iconKey: 'Ticket',
    isAvailable: (card) => canEdit(card) && getTicketGroup(card),
  },
  { id: 4, action: 'report', title: text('report', 'Report'), iconKey: 'Report', isAvailable: (card) => !isByViewer(card) },
  {
    id: 5,
    action: 'bookmark',
    title: text('bookmark', 'Bookmark'),
    iconKey: 'Bookmark',
    // The quest edition has no page that lists bookmarks.
    isAvailable: (card) => !IS_QUEST_EDITION && !card.isBookmarked,
  },
  {
    id: 6,
    action: 'removeBookmark',
    title: text('unbookmark', 'Remove Bookmark'),
    iconKey: 'Remove Bookmark',
    isAvailable: (card) => card.isBookmarked,
  },
  {
    id: 14,
    action: 'suggestEdit',
    title: () => 'Suggest Edit',
    iconKey: 'Edit',
    isAvailable: (card) => card.currentUserCanSuggestEdit,
  },
  { id: 7, action: 'viewPost', title: text('view_post', 'View Post'), iconKey: 'Share', isAvailable: () => !IS_QUEST_EDITION },
  {
    id: 15,
    action: 'download',
    title: () => 'Download',
    iconKey: 'Duplicate',
    isAvailable: (card) => card.type === CARD_IMAGE && card.media?.thumb,
  },
]

/** The menu entries that are available to the viewer. */
export const getTopRightList = (card: ContentCard, actions: CardActions, t: TFunction): MenuItem[] =>
  ENTRIES.filter(({ isAvailable }) => !isAvailable || isAvailable(card)).map(({ id, action, title, iconKey, staysOpen }) => ({
    id,
    title: title(t),
    iconKey,
    to: action === 'viewPost' ? `/c/${card.url}` : undefined,
    onClick: actions[action],
    onClose: staysOpen ? () => undefined : undefined,
  }))
