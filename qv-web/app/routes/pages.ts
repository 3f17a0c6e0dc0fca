import type { ComponentType } from 'react'
import { lazyScreen, preloadedScreen } from '../../ui/components/generic/lazyScreen'

// All routed pages, loaded on first use.

export const LoginPage = lazyScreen(() => import('../../ui/pages/login/LoginPage'))
export const SignupPage = lazyScreen(() => import('../../ui/pages/signup/SignupPage'))
export const JoinPage = lazyScreen(() => import('../../ui/pages/join/JoinPage'))
export const ClaimPage = lazyScreen(() => import('../../ui/pages/claim/ClaimPage'))
export const ResetPage = lazyScreen(() => import('../../ui/pages/reset/ResetPage'))
export const VerifyEmailPage = lazyScreen(() => import('../../ui/pages/verifyEmail/VerifyEmailPage'))
export const PhoneVerificationPage = lazyScreen(() => import('../../ui/pages/phone/AddPhonePage'))
export const Account = lazyScreen(() => import('../../ui/pages/settings/Account'))
export const ActiveGroupPage = lazyScreen(() => import('../../ui/pages/group/ActiveGroupPage'))
export const GroupPage = preloadedScreen(() => import('../../ui/pages/group/GroupPage'))
export const HomePage = preloadedScreen(() => import('../../ui/pages/home/HomePage'))
export const NotificationsPage = lazyScreen(() => import('../../ui/pages/notifications/NotificationsView'))
export const MessagesPage = preloadedScreen(() => import('../../ui/pages/messages/MessagesPage'))
export const JoinThreadPage = lazyScreen(() => import('../../ui/pages/messages/JoinMessageThreadPage'))
export const ProfileContainer = lazyScreen(() => import('../../ui/pages/profile/ProfileContainer'))
export const BookPage = preloadedScreen(() => import('../../ui/pages/shelf/BookPage'))
export const ShelfPage = lazyScreen(() => import('../../ui/pages/shelf/ShelfPage'))
export const LibraryPage = lazyScreen(() => import('../../ui/pages/library/LibraryPage'))
export const SingleCardPage = lazyScreen(() => import('../../ui/pages/card/SingleCardPage'))
export { GenerateFormSpecPage } from '../../ui/components/administration/screens'
export { LostPage } from '../../ui/components/questEdition/screens'
export { LibraryInfoForm } from '../../ui/components/shelf/screens'
export const AdminPageContainer = lazyScreen(() => import('../../ui/pages/admin/AdminPageContainer'))
export const ClaimTicketPage = lazyScreen(() => import('../../ui/pages/claimTicket/ClaimTicketPage'))
export const DiscoverPage = lazyScreen(() => import('../../ui/pages/discover/DiscoverPage'))
export const DiscoveryTabsPage = lazyScreen(() => import('../../ui/pages/discover/DiscoveryTabsPage'))
export const EventsPage = lazyScreen(() => import('../../ui/pages/events/EventsPage'))
export const RainbowRoadPage = lazyScreen(() => import('../../ui/pages/rainbowRoad/RainbowRoadPage'))
export const QuestPage = lazyScreen(() => import('../../ui/pages/quest/QuestPage'))
export const CoursePage = lazyScreen(() => import('../../ui/pages/course/CoursePage'))
export const SurveyPage = lazyScreen(() => import('../../ui/pages/survey/SurveyPage'))
export const CreationPage = lazyScreen(() => import('../../ui/pages/creation/CreationPage'))
export const TreasuresPage = lazyScreen(() => import('../../ui/pages/treasures/TreasuresPage'))
export const MyQuestsPage = lazyScreen(() => import('../../ui/pages/treasures/MyQuestsPage'))
export const TamberlyLandingPage = lazyScreen(() => import('../../ui/pages/questEdition/TamberlyLandingPage'))
export const TamberlySignupPage = lazyScreen(() => import('../../ui/pages/questEdition/TamberlySignupPage'))
export const ClassCodeSignupPage = lazyScreen(() => import('../../ui/pages/questEdition/ClassCodeSignupPage'))
export const TamberlyLoginPage = lazyScreen(() => import('../../ui/pages/questEdition/TamberlyLoginPage'))
export const TamberlyForgotPasswordPage = lazyScreen(() => import('../../ui/pages/questEdition/TamberlyForgotPasswordPage'))
export const TamberlyResetPasswordPage = lazyScreen(() => import('../../ui/pages/questEdition/TamberlyResetPasswordPage'))
export const TamberlyVerifyWallPage = lazyScreen(() => import('../../ui/pages/questEdition/VerifyWall'))
export const VerifiedChildPage = lazyScreen(() => import('../../ui/pages/questEdition/VerifiedChildPage'))
export const VerifyGuardianPage = lazyScreen(() => import('../../ui/pages/questEdition/VerifyGuardianPage'))
export const AccountSwitchPage = lazyScreen(() => import('../../ui/pages/questEdition/AccountSwitchPage'))
export const GuardianSettingsPage = lazyScreen(() => import('../../ui/pages/questEdition/GuardianSettingsPage'))
export const ChildPermissionsPage = lazyScreen(() => import('../../ui/pages/questEdition/ChildPermissionsPage'))
export const BigScreenPage = lazyScreen(() => import('../../ui/pages/bigScreen/BigScreenPage'))
export const FullScreenPage = lazyScreen(() => import('../../ui/pages/fullScreen/FullScreenPage'))

export const NotFoundPage = lazyScreen(async () => ({
  default: (await import('../../ui/components/generic/NotFoundPage')).NotFoundPage as ComponentType,
}))
