import type { PageProps } from '../../ui/pages/pageProps'
import * as pages from './pages'
import { RootRedirect } from './RootRedirect'
import { RouteSwitch } from './RouteSwitch'
import { BARE, type Frame, type RouteTable } from './routeTable'

const TREASURY: Frame = { hidePrimaryNav: true }
const PAGE_ONLY: Frame = { ...TREASURY, hideSecondaryNavigation: true }
const LESSON: Frame = { ...PAGE_ONLY, showLogin: true }
const ROAD: Frame = { ...LESSON, hideSecondaryNavigation: 'for visitors' }

/** Routes of the quest edition, including the targets of links in emails. */
export const QUEST_TABLE: RouteTable = {
  frame: { ...ROAD, enableBackButton: true },
  pages: [
    { path: '/', exact: true, page: RootRedirect },
    { path: '/quest/:url', page: pages.QuestPage, frame: ROAD },
    { path: '/course/:url', page: pages.CoursePage, frame: LESSON },
    { path: '/survey/:url', page: pages.SurveyPage, frame: LESSON },
    { path: '/landing/:url', exact: true, page: pages.TamberlyLandingPage, frame: PAGE_ONLY },
    { path: '/sfl/signup', exact: true, page: pages.TamberlySignupPage, frame: PAGE_ONLY },
    { path: '/sfl/class-code/:code', exact: true, page: pages.ClassCodeSignupPage, frame: BARE },
    { path: '/sfl/login', exact: true, page: pages.TamberlyLoginPage, frame: PAGE_ONLY },
    { path: '/sfl/forgot-password', exact: true, page: pages.TamberlyForgotPasswordPage, frame: BARE },
    { path: '/sfl/reset-password/:token', exact: true, page: pages.TamberlyResetPasswordPage, frame: BARE },
    { path: '/sfl/verify-wall', exact: true, page: pages.TamberlyVerifyWallPage, isPrivate: true, frame: PAGE_ONLY },
    { path: '/verify-guardian/:token', exact: true, page: pages.VerifyGuardianPage, isPrivate: true, login: '/sfl/login', frame: BARE },
    { path: '/sfl/verify-child', exact: true, page: pages.VerifiedChildPage, isPrivate: true, frame: BARE },
    { path: '/login', exact: true, page: pages.TamberlyLoginPage, frame: PAGE_ONLY },
    { path: '/claim-account/:claimToken', page: pages.SignupPage, frame: PAGE_ONLY },
    { path: '/creation/:url', exact: true, page: pages.CreationPage, frame: LESSON },
    { path: '/treasures', exact: true, page: pages.TreasuresPage, isPrivate: true, frame: TREASURY },
    { path: '/my-quests', exact: true, page: pages.MyQuestsPage, isPrivate: true, frame: TREASURY },
    { path: '/account', exact: true, page: pages.GuardianSettingsPage, isPrivate: true, frame: PAGE_ONLY },
    { path: '/account/switch', exact: true, page: pages.AccountSwitchPage, isPrivate: true, frame: PAGE_ONLY },
    { path: '/account/permissions', exact: true, page: pages.ChildPermissionsPage, isPrivate: true, frame: PAGE_ONLY },
    // Emails and components that both editions share also link to these paths of the main edition.
    { path: '/home', page: RootRedirect },
    { path: '/dashboard', exact: true, page: RootRedirect },
    { path: '/verify-email/:token', page: pages.VerifyGuardianPage, isPrivate: true, login: '/sfl/login', frame: BARE },
    { path: '/reset/password/:token', page: pages.TamberlyResetPasswordPage, frame: BARE },
    { path: '', page: pages.LostPage },
  ],
  preloaded: [
    pages.QuestPage,
    pages.CoursePage,
    pages.TamberlyLandingPage,
    pages.TamberlySignupPage,
    pages.ClassCodeSignupPage,
    pages.TamberlyLoginPage,
    pages.TamberlyVerifyWallPage,
    pages.VerifyGuardianPage,
    pages.CreationPage,
    pages.MyQuestsPage,
    pages.GuardianSettingsPage,
    pages.ChildPermissionsPage,
    pages.AccountSwitchPage,
  ],
}

export const TamberlyRoutes = (props: PageProps) => <RouteSwitch {...QUEST_TABLE} {...props} />
