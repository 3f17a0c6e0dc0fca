import { lazyScreen } from '../../ui/components/generic/lazyScreen'
import type { PageProps } from '../../ui/pages/pageProps'
import * as pages from './pages'
import { RootRedirect } from './RootRedirect'
import { RouteSwitch } from './RouteSwitch'
import { BARE, type Frame, type RouteTable } from './routeTable'

/** A gallery of all design components. */
const developmentPages = import.meta.env.DEV
  ? [{ path: '/design', page: lazyScreen(async () => ({ default: (await import('../../ui/dsc/design/DesignPage')).DesignPage })) }]
  : []

const HOME: Frame = { showActionButton: true, showDiscover: true }
const OPEN: Frame = { showLogin: true, enableBackButton: true, hideSecondaryNavigation: 'for visitors' }
const INNER: Frame = { enableBackButton: true, hidePrimaryNavOnMobile: true }
const ENTRY: Frame = { showLogin: true, hideSecondaryNavigation: true }
const LOGIN: Frame = { showSignup: true, hideSecondaryNavigation: true }
const SIGNUP: Frame = { ...ENTRY, enableBackButton: true }
const CHECKLIST: Frame = { showDiscover: true, hidePrimaryNavOnMobile: true }
const LESSON: Frame = { ...ENTRY, hidePrimaryNavOnMobile: true }
const ROAD: Frame = { ...LESSON, hideSecondaryNavigation: 'for visitors' }
const TREASURY: Frame = { hidePrimaryNavOnMobile: true, hidePrimaryNav: true }

/** The first entry that matches the URL is used. */
export const MAIN_TABLE: RouteTable = {
  frame: OPEN,
  pages: [
    { path: '/', exact: true, page: RootRedirect },
    { path: '/login', exact: true, page: pages.LoginPage, frame: LOGIN },
    { path: '/login/:libraryURL', page: pages.LoginPage, frame: LOGIN },
    { path: '/signup', exact: true, page: pages.SignupPage, frame: SIGNUP },
    { path: '/signup/:libraryURL', page: pages.SignupPage, frame: SIGNUP },
    { path: '/signup-group/:shortCode', exact: true, page: pages.SignupPage, frame: ENTRY },
    { path: '/signup-group/:shortCode/:userId', page: pages.SignupPage, frame: ENTRY },
    { path: '/claim-account/:claimToken', page: pages.SignupPage, frame: ENTRY },
    { path: '/create-account/:ticketId/:ticketTransferToken', page: pages.SignupPage, frame: ENTRY },
    { path: '/join', exact: true, page: pages.JoinPage, frame: ENTRY },
    { path: '/join/:libraryURL', page: pages.JoinPage, frame: ENTRY },
    { path: '/claim/:userId', exact: true, page: pages.ClaimPage },
    { path: '/claim/:shortCode/:userId', page: pages.ClaimPage },
    { path: '/add-group', exact: true, page: pages.JoinPage },
    { path: '/add-group/:shortCode', page: pages.JoinPage },
    { path: '/reset', page: pages.ResetPage },
    { path: '/verify-email/:token', page: pages.VerifyEmailPage, isPrivate: true, login: '/login?mode=email' },
    { path: '/phone', page: pages.PhoneVerificationPage, isPrivate: true },
    { path: '/settings', page: pages.Account, isPrivate: true },
    { path: '/dashboard/members', exact: true, page: pages.ActiveGroupPage, isPrivate: true, frame: INNER },
    { path: '/dashboard/:currentURL', page: pages.ActiveGroupPage, isPrivate: true, frame: INNER },
    { path: '/dashboard', exact: true, page: pages.ActiveGroupPage, isPrivate: true, frame: INNER },
    { path: '/analytics', exact: true, page: pages.ActiveGroupPage, isPrivate: true, frame: INNER },
    { path: '/checklist', exact: true, page: pages.ActiveGroupPage, isPrivate: true, frame: CHECKLIST },
    { path: '/checklist/:groupId', exact: true, page: pages.GroupPage, isPrivate: true, frame: CHECKLIST },
    { path: '/home', exact: true, page: pages.HomePage, isPrivate: true, frame: HOME },
    { path: '/home/:filter', exact: true, page: pages.HomePage, isPrivate: true, frame: HOME },
    { path: '/newsfeed', exact: true, page: pages.HomePage, isPrivate: true, frame: HOME },
    { path: '/newsfeed/:filter', page: pages.HomePage, isPrivate: true, frame: HOME },
    { path: '/notifications', page: pages.NotificationsPage, isPrivate: true },
    { path: '/messages/new', exact: true, page: pages.MessagesPage, isPrivate: true, frame: INNER },
    { path: '/messages/edit/:threadId', exact: true, page: pages.MessagesPage, isPrivate: true, frame: INNER },
    { path: '/messages/:threadId', exact: true, page: pages.MessagesPage, isPrivate: true, frame: INNER },
    { path: '/messages/join/:threadId', exact: true, page: pages.JoinThreadPage, frame: INNER },
    { path: '/messages', exact: true, page: pages.MessagesPage, isPrivate: true, frame: INNER },
    { path: '/u/', exact: true, page: pages.ProfileContainer, isPrivate: true },
    { path: '/u/profile', exact: true, page: pages.ProfileContainer, isPrivate: true },
    { path: '/u/profile/:tab', exact: true, page: pages.ProfileContainer, isPrivate: true },
    { path: '/u/:userId', exact: true, page: pages.ProfileContainer },
    { path: '/g/:groupId', exact: true, page: pages.GroupPage, frame: INNER },
    { path: '/g/:groupId/tickets/:productId/:quantity', exact: true, page: pages.GroupPage, frame: INNER },
    { path: '/g/:groupId/:currentURL', exact: true, page: pages.GroupPage, frame: INNER },
    { path: '/s/:shelfName/:bookName/:chapterId', exact: true, page: pages.BookPage, frame: { ...OPEN, hidePrimaryNavOnMobile: true } },
    { path: '/s/:shelfName/:bookName/', exact: true, page: pages.BookPage, frame: { ...OPEN, hidePrimaryNavOnMobile: true } },
    { path: '/s/:shelfName/', exact: true, page: pages.ShelfPage },
    { path: '/library/:libraryURL', page: pages.LibraryPage, frame: ENTRY },
    { path: '/embed/:libraryURL', page: pages.LibraryPage, frame: ENTRY },
    { path: '/c/:postId', page: pages.SingleCardPage },
    { path: '/claim-ticket/:ticketId/:token', page: pages.ClaimTicketPage },
    { path: '/r/:url', page: pages.RainbowRoadPage, frame: ROAD },
    { path: '/quest/:url', page: pages.QuestPage, frame: ROAD },
    { path: '/course/:url', page: pages.CoursePage, frame: LESSON },
    { path: '/survey/:url', page: pages.SurveyPage, frame: LESSON },
    { path: '/bigscreen/:shelfName', page: pages.BigScreenPage },
    { path: '/fs/:shelfName', page: pages.FullScreenPage },
    { path: '/admin', exact: true, page: pages.AdminPageContainer, isPrivate: true },
    { path: '/admin/generateformspec', exact: true, page: pages.GenerateFormSpecPage, isPrivate: true },
    { path: '/discover/:primaryFilter/new', exact: true, page: pages.DiscoverPage, isPrivate: true, frame: INNER },
    { path: '/discover/:primaryFilter/:secondaryFilter', page: pages.DiscoverPage, isPrivate: true, frame: INNER },
    { path: '/discover/:primaryFilter', page: pages.DiscoverPage, isPrivate: true, frame: INNER },
    { path: '/discover', page: pages.DiscoverPage, isPrivate: true, frame: INNER },
    { path: '/discovery/:tab', page: pages.DiscoveryTabsPage, isPrivate: true, frame: INNER },
    { path: '/discovery', page: pages.DiscoveryTabsPage, isPrivate: true, frame: INNER },
    { path: '/events', page: pages.EventsPage, isPrivate: true, frame: { showLogin: true, hideSecondaryNavigation: 'for visitors' } },
    { path: '/landing/:url', exact: true, page: pages.TamberlyLandingPage, frame: BARE },
    { path: '/sfl/signup', exact: true, page: pages.TamberlySignupPage, frame: BARE },
    { path: '/sfl/class-code/:code', exact: true, page: pages.ClassCodeSignupPage, frame: BARE },
    { path: '/sfl/login', exact: true, page: pages.TamberlyLoginPage, frame: BARE },
    { path: '/sfl/forgot-password', exact: true, page: pages.TamberlyForgotPasswordPage, frame: BARE },
    { path: '/sfl/reset-password/:token', exact: true, page: pages.TamberlyResetPasswordPage, frame: BARE },
    { path: '/sfl/verify-wall', exact: true, page: pages.TamberlyVerifyWallPage, isPrivate: true, frame: BARE },
    { path: '/sfl/verify-child', exact: true, page: pages.VerifiedChildPage, isPrivate: true, frame: BARE },
    { path: '/verify-guardian/:token', exact: true, page: pages.VerifyGuardianPage, isPrivate: true, login: '/sfl/login', frame: BARE },
    { path: '/creation/:url', exact: true, page: pages.CreationPage, frame: LESSON },
    { path: '/treasures', exact: true, page: pages.TreasuresPage, isPrivate: true, frame: TREASURY },
    { path: '/my-quests', exact: true, page: pages.MyQuestsPage, isPrivate: true, frame: TREASURY },
    { path: '/account/switch', exact: true, page: pages.AccountSwitchPage, isPrivate: true, frame: BARE },
    { path: '/lif', page: pages.LibraryInfoForm, isPrivate: true },
    ...developmentPages,
    { path: '', page: pages.NotFoundPage },
  ],
  preloaded: [pages.ClassCodeSignupPage],
}

export const MainRoutes = (props: PageProps) => <RouteSwitch {...MAIN_TABLE} {...props} />
