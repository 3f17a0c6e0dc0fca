import type { ComponentType } from 'react'
import { lazyScreen } from '../../ui/components/generic/lazyScreen'

// Every routed page. It is loaded on first use: lazyScreen(() => import('../../ui/pages/login/LoginPage')).
// A page that isn't built yet is its title.

export const LoginPage = lazyScreen(() => import('../../ui/pages/login/LoginPage'))
export const SignupPage = lazyScreen(() => import('../../ui/pages/signup/SignupPage'))
export const JoinPage = lazyScreen(() => import('../../ui/pages/join/JoinPage'))
export const ClaimPage = lazyScreen(() => import('../../ui/pages/claim/ClaimPage'))
export const ResetPage = lazyScreen(() => import('../../ui/pages/reset/ResetPage'))
export const VerifyEmailPage = lazyScreen(() => import('../../ui/pages/verifyEmail/VerifyEmailPage'))
export const PhoneVerificationPage = lazyScreen(() => import('../../ui/pages/phone/AddPhonePage'))
export const Account = lazyScreen(() => import('../../ui/pages/settings/Account'))
export const ActiveGroupPage = lazyScreen(() => import('../../ui/pages/group/ActiveGroupPage'))
export const GroupPage = lazyScreen(() => import('../../ui/pages/group/GroupPage'))
export const HomePage = lazyScreen(() => import('../../ui/pages/home/HomePage'))
export const NotificationsPage = lazyScreen(() => import('../../ui/pages/notifications/NotificationsView'))
export const MessagesPage = lazyScreen(() => import('../../ui/pages/messages/MessagesPage'))
export const JoinThreadPage = lazyScreen(() => import('../../ui/pages/messages/JoinMessageThreadPage'))
export const ProfileContainer = lazyScreen(() => import('../../ui/pages/profile/ProfileContainer'))
export const BookPage = lazyScreen(() => import('../../ui/pages/shelf/BookPage'))
export const ShelfPage = lazyScreen(() => import('../../ui/pages/shelf/ShelfPage'))
export const LibraryInfoForm = 'Library information'
export const SingleCardPage = lazyScreen(() => import('../../ui/pages/card/SingleCardPage'))
export const ClaimTicketPage = 'Claim your ticket'
export const RainbowRoadPage = 'Rainbow road'
export const QuestPage = 'Quest'
export const CoursePage = 'Course'
export const SurveyPage = 'Survey'
export const BigScreenPage = 'Big screen'
export const FullScreenPage = 'Full screen'
export const AdminPageContainer = 'Administration'
export const GenerateFormSpecPage = 'Form specifications'
export const DiscoverPage = 'Discover'
export const DiscoveryTabsPage = 'Discovery'
export const EventsPage = 'Events'
export const TamberlyLandingPage = 'Welcome'
export const TamberlySignupPage = 'Create your account'
export const ClassCodeSignupPage = 'Sign up with a class code'
export const TamberlyLoginPage = 'Log in to play'
export const TamberlyForgotPasswordPage = 'Forgot your password'
export const TamberlyResetPasswordPage = 'Choose a new password'
export const TamberlyVerifyWallPage = 'Verify your account'
export const VerifiedChildPage = 'Your account is verified'
export const VerifyGuardianPage = 'Verify as a guardian'
export const CreationPage = 'Creation'
export const TreasuresPage = 'Treasures'
export const MyQuestsPage = 'My quests'
export const AccountSwitchPage = 'Switch heroes'
export const GuardianSettings = 'Guardian settings'
export const ChildPermissions = 'Permissions'

export const NotFoundPage = lazyScreen(async () => ({
  default: (await import('../../ui/components/generic/NotFoundPage')).NotFoundPage as ComponentType,
}))
