// The edition for families and classes (`QV_CONFIG=tamberly npm start`) has a main quest, its treasures and its own bar,
// but no pages of people, groups and posts: what leads to one is a `CommunityLink`, which is no link there.
// A hero is a row of `heroes/heroDesigns.ts`, put together from the pieces of `heroParts.tsx`. Children tap twice: a button
// that changes its meaning in its place names its `step`. `GuardianOnly` puts the locked door before a guardian's pages.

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
