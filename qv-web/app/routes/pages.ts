import type { ComponentType } from 'react'
import { lazyScreen, memberScreen } from '../../ui/components/generic/lazyScreen'

// Every routed page, loaded on first use. Those that came with a feature's own door are loaded there.

export const LoginPage = lazyScreen(() => import('../../ui/pages/login/LoginPage'))
export const SignupPage = lazyScreen(() => import('../../ui/pages/signup/SignupPage'))
export const JoinPage = lazyScreen(() => import('../../ui/pages/join/JoinPage'))
export const ClaimPage = lazyScreen(() => import('../../ui/pages/claim/ClaimPage'))
export const ResetPage = lazyScreen(() => import('../../ui/pages/reset/ResetPage'))
export const VerifyEmailPage = lazyScreen(() => import('../../ui/pages/verifyEmail/VerifyEmailPage'))
export const PhoneVerificationPage = lazyScreen(() => import('../../ui/pages/phone/AddPhonePage'))
export const Account = lazyScreen(() => import('../../ui/pages/settings/Account'))
export const ActiveGroupPage = lazyScreen(() => import('../../ui/pages/group/ActiveGroupPage'))
export const GroupPage = memberScreen(() => import('../../ui/pages/group/GroupPage'))
export const HomePage = memberScreen(() => import('../../ui/pages/home/HomePage'))
export const NotificationsPage = lazyScreen(() => import('../../ui/pages/notifications/NotificationsView'))
export const MessagesPage = memberScreen(() => import('../../ui/pages/messages/MessagesPage'))
export const JoinThreadPage = lazyScreen(() => import('../../ui/pages/messages/JoinMessageThreadPage'))
export const ProfileContainer = lazyScreen(() => import('../../ui/pages/profile/ProfileContainer'))
export const BookPage = memberScreen(() => import('../../ui/pages/shelf/BookPage'))
export const ShelfPage = lazyScreen(() => import('../../ui/pages/shelf/ShelfPage'))
export const LibraryPage = lazyScreen(() => import('../../ui/pages/library/LibraryPage'))
export const SingleCardPage = lazyScreen(() => import('../../ui/pages/card/SingleCardPage'))
export { AdminPageContainer, GenerateFormSpecPage } from '../../ui/components/administration/screens'
export { ClaimTicketPage } from '../../ui/components/commerce/screens'
export { DiscoverPage, DiscoveryTabsPage } from '../../ui/components/discovery/screens'
export { EventsPage } from '../../ui/components/event/screens'
export {
  CoursePage,
  CreationPage,
  MyQuestsPage,
  QuestPage,
  RainbowRoadPage,
  SurveyPage,
  TreasuresPage,
} from '../../ui/components/quest/screens'
export {
  AccountSwitchPage,
  ChildPermissionsPage,
  ClassCodeSignupPage,
  GuardianSettingsPage,
  TamberlyForgotPasswordPage,
  TamberlyLandingPage,
  TamberlyLoginPage,
  TamberlyResetPasswordPage,
  TamberlySignupPage,
  TamberlyVerifyWallPage,
  VerifiedChildPage,
  VerifyGuardianPage,
} from '../../ui/components/questEdition/screens'
export { BigScreenPage, FullScreenPage, LibraryInfoForm } from '../../ui/components/shelf/screens'

export const NotFoundPage = lazyScreen(async () => ({
  default: (await import('../../ui/components/generic/NotFoundPage')).NotFoundPage as ComponentType,
}))
