// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { MAIN_TABLE } from './MainRoutes'
import * as pages from './pages'
import { RootRedirect } from './RootRedirect'
import { findPage } from './routeTable'
import { QUEST_TABLE } from './TamberlyRoutes'

test.each([
  ['/newsfeed', '/newsfeed'],
  ['/newsfeed/RECENT', '/newsfeed/:filter'],
  ['/dashboard/members', '/dashboard/members'],
  ['/dashboard/x', '/dashboard/:currentURL'],
  ['/checklist/abc', '/checklist/:groupId'],
  ['/u', '/u/'],
  ['/u/profile', '/u/profile'],
  ['/u/123', '/u/:userId'],
  ['/signup-group/x', '/signup-group/:shortCode'],
  ['/s/shelf/book/chapter/', '/s/:shelfName/:bookName/:chapterId'],
  ['/messages/join/abc', '/messages/join/:threadId'],
  ['/G/5', '/g/:groupId'],
  ['/groups', ''],
  ['/settings/password', '/settings'],
  ['/embed/river', '/embed/:libraryURL'],
  ['/lif', '/lif'],
  ['/nowhere', ''],
])('%s matches the route "%s"', (url, path) => expect(findPage(MAIN_TABLE.pages, url).path).toBe(path))

test.each([
  ['/account/permissions', 'the permissions of the children', pages.ChildPermissionsPage],
  ['/account', "the guardian's settings", pages.GuardianSettingsPage],
  ['/home', 'the start page', RootRedirect],
  ['/verify-email/abc', 'the confirmation of a guardian', pages.VerifyGuardianPage],
  ['/claim-account/token', 'the sign-up', pages.SignupPage],
  ['/g/abc', 'the page for unknown URLs', pages.LostPage],
])('in the quest edition, %s opens %s', (url, _name, page) => expect(findPage(QUEST_TABLE.pages, url).page).toBe(page))
