import type { TFunction } from 'i18next'
import type { CurrentUser } from 'qv-core/client/currentUser'
import { SocialAction } from 'qv-core/graphql/generated/schemaTypes'
import type { MenuItem } from '../../dsc/menu/menuItem'
import { ANY_CARD_TYPE } from '../card/cardTypes'
import type { SocialPerson } from '../social/connectAction'

export interface ProfileOperations {
  follow(): void
  unfollow(): void
  flag(): void
  deactivate(): void
}

interface ProfileEntry {
  action: keyof ProfileOperations
  title(t: TFunction): string
  iconKey: string
  isOffered?(person: SocialPerson, viewer: Viewer): boolean
}

type Viewer = Pick<CurrentUser, 'isUserSuperAdmin' | 'canCreate'>

const allows = (action: SocialAction) => (person: SocialPerson) => person.socialActionsAllowed?.includes(action) ?? false

const ENTRIES: ProfileEntry[] = [
  {
    action: 'follow',
    title: (t) => t('common:global.verbs.follow', 'Follow'),
    iconKey: 'Follow',
    isOffered: allows(SocialAction.Follow),
  },
  {
    action: 'unfollow',
    title: (t) => t('common:global.verbs.unfollow', 'Unfollow'),
    iconKey: 'Unfollow',
    isOffered: allows(SocialAction.Unfollow),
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
    isOffered: (_, viewer) => Boolean(viewer.isUserSuperAdmin && viewer.canCreate?.includes(ANY_CARD_TYPE)),
  },
]

/** What can be done about somebody on his profile, beside the buttons. */
export const buildProfileMenuItems = (person: SocialPerson, viewer: Viewer, operations: ProfileOperations, t: TFunction): MenuItem[] =>
  ENTRIES.filter(({ isOffered }) => isOffered?.(person, viewer) ?? true).map(({ action, title, iconKey }) => ({
    id: action,
    title: title(t),
    iconKey,
    onClick: operations[action],
  }))
