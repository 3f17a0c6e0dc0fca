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
  ['/account/permissions', pages.ChildPermissionsPage],
  ['/account', pages.GuardianSettingsPage],
  ['/home', RootRedirect],
  ['/verify-email/abc', pages.VerifyGuardianPage],
  ['/claim-account/token', pages.SignupPage],
  ['/g/abc', pages.LostPage],
])("the quest edition's page at %s", (url, page) => expect(findPage(QUEST_TABLE.pages, url).page).toBe(page))
