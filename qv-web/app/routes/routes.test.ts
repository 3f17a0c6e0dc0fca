// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { MAIN_TABLE } from './MainRoutes'
import * as pages from './pages'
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
  ['/lif', '/lif'],
  ['/nowhere', ''],
])('%s', (address, path) => expect(findPage(MAIN_TABLE.pages, address).path).toBe(path))

test.each([
  ['/account/permissions', pages.ChildPermissionsPage],
  ['/account', pages.GuardianSettingsPage],
  ['/claim-account/token', pages.SignupPage],
  ['/home', pages.NotFoundPage],
  ['/g/abc', pages.NotFoundPage],
])('the quest edition at %s', (address, page) => expect(findPage(QUEST_TABLE.pages, address).page).toBe(page))
