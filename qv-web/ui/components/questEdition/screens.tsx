import { lazyScreen } from '../generic/lazyScreen'
import type { AccountSettingsFrameProps } from './AccountSettingsFrame'
import type { ClassCodeLockedDoorProps } from './ClassCodeLockedDoor'
import type { HeroEditProps } from './HeroEdit'
import type { LockedDoorProps } from './LockedDoor'

export const HeroEdit = lazyScreen<HeroEditProps>(() => import('./HeroEdit'))
export const CurrentUserMiniAvatar = lazyScreen<{ circleClass?: string }>(() => import('./MiniAvatar'))
export const LockedDoor = lazyScreen<LockedDoorProps>(() => import('./LockedDoor'))
export const ClassCodeLockedDoor = lazyScreen<ClassCodeLockedDoorProps>(() => import('./ClassCodeLockedDoor'))
export const AccountSettingsFrame = lazyScreen<AccountSettingsFrameProps>(() => import('./AccountSettingsFrame'))
export const GuardianSettings = lazyScreen(() => import('./GuardianSettings'))
export const ChildPermissions = lazyScreen(() => import('./ChildPermissions'))

export const TamberlyLandingPage = lazyScreen(() => import('../../pages/questEdition/TamberlyLandingPage'))
export const TamberlySignupPage = lazyScreen(() => import('../../pages/questEdition/TamberlySignupPage'))
export const ClassCodeSignupPage = lazyScreen(() => import('../../pages/questEdition/ClassCodeSignupPage'))
export const TamberlyLoginPage = lazyScreen(() => import('../../pages/questEdition/TamberlyLoginPage'))
export const TamberlyForgotPasswordPage = lazyScreen(() => import('../../pages/questEdition/TamberlyForgotPasswordPage'))
export const TamberlyResetPasswordPage = lazyScreen(() => import('../../pages/questEdition/TamberlyResetPasswordPage'))
export const TamberlyVerifyWallPage = lazyScreen(() => import('../../pages/questEdition/VerifyWall'))
export const VerifiedChildPage = lazyScreen(() => import('../../pages/questEdition/VerifiedChildPage'))
export const VerifyGuardianPage = lazyScreen(() => import('../../pages/questEdition/VerifyGuardianPage'))
export const AccountSwitchPage = lazyScreen(() => import('../../pages/questEdition/AccountSwitchPage'))
export const GuardianSettingsPage = lazyScreen(() => import('../../pages/questEdition/GuardianSettingsPage'))
export const ChildPermissionsPage = lazyScreen(() => import('../../pages/questEdition/ChildPermissionsPage'))
