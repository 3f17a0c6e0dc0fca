import type { TFunction } from 'i18next'
import { MembershipAction } from 'qv-core/graphql/generated/schemaTypes'
import type { MenuItem } from '../../dsc/menu/menuItem'
import { canUpdateAnyField, canUpdateField } from '../card/cardPermissions'
import type { ContentCard } from '../card/contentCard'

/** The actions in the menus of shelves, books and chapters. */
export interface LibraryActions {
  create(): void
  edit(): void
  move(): void
  editTags(): void
  delete(): void
  follow(): void
  unfollow(): void
  requestAdmin(): void
  report(): void
  share(): void
}

interface MenuCard extends Pick<ContentCard, 'loggedInUserCanEdit' | 'updateFeatureConstraints'> {
  loggedInUserFollows?: boolean | null
  cardActionsAllowed?: readonly MembershipAction[] | null
}

interface Entry {
  id: number
  iconKey: string
  title(t: TFunction): string
  isAvailable?(card: MenuCard): unknown
}

const text = (key: string, english: string) => (t: TFunction) =>
  t(`common:imports.qvWeb.ui.components.generic.leftNavigation.${key}`, english)

const canEdit = (card: MenuCard) => card.loggedInUserCanEdit

/** In menu order. */
const ENTRIES: Record<keyof LibraryActions, Entry> = {
  create: { id: 10, iconKey: 'Create', title: text('create', 'New collection'), isAvailable: canEdit },
  edit: { id: 1, iconKey: 'Edit', title: text('edit', 'Edit'), isAvailable: (card) => canEdit(card) && canUpdateAnyField(card) },
  move: {
    id: 959,
    iconKey: 'Move',
    title: text('move', 'Move'),
    isAvailable: (card) => canEdit(card) && canUpdateField(card, 'action_move'),
  },
  editTags: {
    id: 414,
    iconKey: 'Edit Tags',
    title: (t) => t('common:imports.qvWeb.ui.components.card.contentCard.top_right_list.edit_tags', 'Edit Tags'),
    isAvailable: (card) => canEdit(card) && canUpdateField(card, 'action_tag'),
  },
  delete: {
    id: 3,
    iconKey: 'Delete',
    title: text('delete', 'Delete'),
    isAvailable: (card) => canEdit(card) && canUpdateField(card, 'deleteCard'),
  },
  follow: { id: 4, iconKey: 'Follow', title: text('follow', 'Follow'), isAvailable: (card) => !card.loggedInUserFollows },
  unfollow: { id: 4, iconKey: 'Unfollow', title: text('unfollow', 'Unfollow'), isAvailable: (card) => card.loggedInUserFollows },
  requestAdmin: {
    id: 7,
    iconKey: 'Request Admin Role',
    title: text('request_admin', 'Request Admin Role'),
    isAvailable: ({ cardActionsAllowed }) => cardActionsAllowed?.includes(MembershipAction.AdminJoin),
  },
  report: {
    id: 2,
    iconKey: 'Report',
    title: (t) => t('common:imports.qvWeb.ui.components.chapter.mobile.chapterBrowseMenu.report.title', 'Report'),
  },
  share: { id: 12, iconKey: 'Share', title: (t) => t('common:global.verbs.share', 'Share') },
}

/** The menu entries for these actions, limited to those that the viewer may do. */
export const buildResourceMenu = (card: MenuCard, actions: Partial<LibraryActions>, t: TFunction): MenuItem[] =>
  (Object.keys(ENTRIES) as (keyof LibraryActions)[]).flatMap((name) => {
    const { title, isAvailable, ...entry } = ENTRIES[name]
    const onClick = actions[name]
    return onClick && (!isAvailable || isAvailable(card)) ? [{ ...entry, title: title(t), onClick }] : []
  })
