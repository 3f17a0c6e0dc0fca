import type { TFunction } from 'i18next'
import type { CurrentUser } from 'qv-core/client/currentUser'
import { AccountStatus, SocialAction } from 'qv-core/graphql/generated/schemaTypes'
import type { UserFragment } from 'qv-core/graphql/user/generated/fragments'
import type { MenuItem } from '../../dsc/menu/menuItem'
import { ANY_CARD_TYPE } from '../card/cardTypes'
import type { SocialPerson } from '../social/connectAction'

export interface ProfileOperations {
  follow(): void
  unfollow(): void
  flag(): void
  deactivate(): void
  reactivate(): void
}

interface ProfileEntry {
  action: keyof ProfileOperations
  title(t: TFunction): string
  iconKey: string
  isAvailable?(person: Person, viewer: Viewer): boolean
}

type Person = SocialPerson & Pick<UserFragment, 'accountStatus'>
type Viewer = Pick<CurrentUser, 'isUserSuperAdmin' | 'canCreate'>

const isPlatformAdmin = (viewer: Viewer) => Boolean(viewer.isUserSuperAdmin && viewer.canCreate?.includes(ANY_CARD_TYPE))

const allows = (action: SocialAction) => (person: SocialPerson) => person.socialActionsAllowed?.includes(action) ?? false

const ENTRIES: ProfileEntry[] = [
  {
    action: 'follow',
    title: (t) => t('common:global.verbs.follow', 'Follow'),
    iconKey: 'Follow',
    isAvailable: allows(SocialAction.Follow),
  },
  {
    action: 'unfollow',
    title: (t) => t('common:global.verbs.unfollow', 'Unfollow'),
    iconKey: 'Unfollow',
    isAvailable: allows(SocialAction.Unfollow),
  },
  {
    action: 'flag',
    title: (t) => t('common:imports.qvWeb.ui.components.profile.profileContainer.top_right_list.title.dont_show_user', 'Report or block'),
    iconKey: 'Report',
  },
  {
    action: 'deactivate',
    title: (t) => t('common:imports.qvWeb.ui.components.card.darkForms.profileAccount.deactivate.text', 'Deactivate account'),
    iconKey: 'Deactivate',
    isAvailable: ({ accountStatus }, viewer) => accountStatus !== AccountStatus.Inactive && isPlatformAdmin(viewer),
  },
  {
    action: 'reactivate',
    title: (t) => t('common:global.super_admin.open_account_again', 'Reactivate account'),
    iconKey: 'Invite User',
    isAvailable: ({ accountStatus }, viewer) => accountStatus === AccountStatus.Inactive && isPlatformAdmin(viewer),
  },
]

/** The menu on another person's profile, with the actions that have no button. */
export const buildProfileMenuItems = (person: Person, viewer: Viewer, operations: ProfileOperations, t: TFunction): MenuItem[] =>
  ENTRIES.filter(({ isAvailable }) => isAvailable?.(person, viewer) ?? true).map(({ action, title, iconKey }) => ({
    id: action,
    title: title(t),
    iconKey,
    onClick: operations[action],
  }))
