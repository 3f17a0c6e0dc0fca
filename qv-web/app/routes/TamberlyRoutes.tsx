import * as pages from './pages'
import { RouteSwitch } from './RouteSwitch'
import { bare, type PageProps, type RouteTable } from './routeTable'
import { StartRedirect } from './StartRedirect'

/** The quest edition's own pages; it has no others. */
export const QUEST_TABLE: RouteTable = {
  frames: [
    { path: '/home', showActionButton: true, showDiscover: true },
    { path: '/course/:url', showLogin: true, hidePrimaryNav: true, hideSecondaryNavigation: true },
    { path: '/creation/:url', showLogin: true, hidePrimaryNav: true, hideSecondaryNavigation: true },
    { path: '/survey/:url', showLogin: true, hidePrimaryNav: true, hideSecondaryNavigation: true },
    { path: '/quest/:url', showLogin: true, hidePrimaryNav: true, hideSecondaryNavigation: 'for visitors' },
    { path: '/landing/:url', hidePrimaryNav: true, hideSecondaryNavigation: true },
    { path: '/sfl/class-code/:code', ...bare },
    { path: '/sfl/signup', hidePrimaryNav: true, hideSecondaryNavigation: true },
    { path: '/sfl/login', hidePrimaryNav: true, hideSecondaryNavigation: true },
    { path: '/sfl/forgot-password/', ...bare },
    { path: '/sfl/reset-password/:token', ...bare },
    { path: '/sfl/verify-wall', hidePrimaryNav: true, hideSecondaryNavigation: true },
    { path: '/verify-guardian/:token', hidePrimaryNav: true, hideSecondaryNavigation: true },
    { path: '/sfl/verify-child', ...bare },
    { path: '/account', hidePrimaryNav: true, hideSecondaryNavigation: true },
    { path: '/treasures', hidePrimaryNav: true },
    { path: '/my-quests', hidePrimaryNav: true },
    { path: '', showLogin: true, enableBackButton: true, hidePrimaryNav: true, hideSecondaryNavigation: 'for visitors' },
  ],
  pages: [
    { path: '/', exact: true, page: StartRedirect },
    { path: '/quest/:url', page: pages.QuestPage },
    { path: '/course/:url', page: pages.CoursePage },
    { path: '/survey/:url', page: pages.SurveyPage },
    { path: '/landing/:url', exact: true, page: pages.TamberlyLandingPage },
    { path: '/sfl/signup', exact: true, page: pages.TamberlySignupPage },
    { path: '/sfl/class-code/:code', exact: true, page: pages.ClassCodeSignupPage },
    { path: '/sfl/login', exact: true, page: pages.TamberlyLoginPage },
    { path: '/sfl/forgot-password', exact: true, page: pages.TamberlyForgotPasswordPage },
    { path: '/sfl/reset-password/:token', exact: true, page: pages.TamberlyResetPasswordPage },
    { path: '/sfl/verify-wall', exact: true, page: pages.TamberlyVerifyWallPage, isPrivate: true },
    { path: '/verify-guardian/:token', exact: true, page: pages.VerifyGuardianPage, isPrivate: true },
    { path: '/sfl/verify-child', exact: true, page: pages.VerifiedChildPage, isPrivate: true },
    { path: '/creation/:url', exact: true, page: pages.CreationPage },
    { path: '/treasures', exact: true, page: pages.TreasuresPage, isPrivate: true },
    { path: '/my-quests', exact: true, page: pages.MyQuestsPage, isPrivate: true },
    { path: '/account', exact: true, page: pages.GuardianSettings, isPrivate: true },
    { path: '/account/switch', exact: true, page: pages.AccountSwitchPage, isPrivate: true },
    { path: '/account/permissions', exact: true, page: pages.ChildPermissions, isPrivate: true },
    { path: '', page: pages.NotFoundPage },
  ],
}

export const TamberlyRoutes = (props: PageProps) => <RouteSwitch {...QUEST_TABLE} {...props} />
