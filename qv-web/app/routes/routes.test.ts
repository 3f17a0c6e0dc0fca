// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { MAIN_TABLE } from './MainRoutes'
import * as pages from './pages'
import { findPage } from './routeTable'
import { StartRedirect } from './StartRedirect'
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
])('%s', (address, path) => expect(findPage(MAIN_TABLE.pages, address).path).toBe(path))

test.each([
  ['/account/permissions', pages.ChildPermissionsPage],
  ['/account', pages.GuardianSettingsPage],
  ['/home', StartRedirect],
  ['/verify-email/abc', pages.VerifyGuardianPage],
  ['/claim-account/token', pages.SignupPage],
  ['/g/abc', pages.LostPage],
])('the quest edition at %s', (address, page) => expect(findPage(QUEST_TABLE.pages, address).page).toBe(page))
