// The edition for families and classes (`QV_CONFIG=tamberly-sfl npm start`) has a main quest, its treasures and its own navigation bar, but
// no pages for people, groups and posts. `CommunityLink` leads to such pages in other editions, and isn't a link in this one.
// A hero is an entry of `heroes/heroDesigns.ts`, drawn with the parts of `heroParts.tsx`. `GuardianOnly` shows the locked door instead of a
// guardian's pages.

import { lazyScreen } from '../generic/lazyScreen'
import type { AccountSettingsFrameProps } from './account/AccountSettingsFrame'
import type { ClassCodeLockedDoorProps } from './account/ClassCodeLockedDoor'
import type { LockedDoorProps } from './account/LockedDoor'
import type { HeroEditProps } from './heroes/HeroEdit'

export const HeroEdit = lazyScreen<HeroEditProps>(() => import('./heroes/HeroEdit'))
export const CurrentUserMiniAvatar = lazyScreen<{ circleClass?: string }>(() => import('./heroes/MiniAvatar'))
export const LockedDoor = lazyScreen<LockedDoorProps>(() => import('./account/LockedDoor'))
export const ClassCodeLockedDoor = lazyScreen<ClassCodeLockedDoorProps>(() => import('./account/ClassCodeLockedDoor'))
export const AccountSettingsFrame = lazyScreen<AccountSettingsFrameProps>(() => import('./account/AccountSettingsFrame'))
export const GuardianSettings = lazyScreen(() => import('./account/GuardianSettings'))
export const ChildPermissions = lazyScreen(() => import('./account/ChildPermissions'))

export const LostPage = lazyScreen(() => import('./QuestNotFoundPage'))
