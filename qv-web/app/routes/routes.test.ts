// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { MAIN_TABLE } from './MainRoutes'
import * as pages from './pages'
import { findRoute } from './routeTable'
import { QUEST_TABLE } from './TamberlyRoutes'

test.each([
  ['/newsfeed', '/newsfeed', ''],
  ['/newsfeed/RECENT', '/newsfeed/:filter', ''],
  ['/dashboard/members', '/dashboard/members', '/dashboard'],
  ['/dashboard/x', '/dashboard/:currentURL', '/dashboard'],
  ['/checklist/abc', '/checklist/:groupId', '/checklist'],
  ['/u', '/u/', ''],
  ['/u/profile', '/u/profile', ''],
  ['/u/123', '/u/:userId', ''],
  ['/signup-group/x', '/signup-group/:shortCode', '/signup-group'],
  ['/s/shelf/book/chapter/', '/s/:shelfName/:bookName/:chapterId', '/s/:shelfName/:bookName'],
  ['/messages/join/abc', '/messages/join/:threadId', '/messages'],
  ['/G/5', '/g/:groupId', '/g'],
  ['/groups', '', ''],
  ['/settings/password', '/settings', ''],
  ['/lif', '/lif', ''],
  ['/nowhere', '', ''],
])('%s', (address, page, frame) => {
  expect(findRoute(MAIN_TABLE.pages, address)?.path).toBe(page)
  expect(findRoute(MAIN_TABLE.frames, address)?.path).toBe(frame)
})

test.each([
  ['/account/permissions', pages.ChildPermissions, '/account'],
  ['/account', pages.GuardianSettings, '/account'],
  ['/home', pages.NotFoundPage, '/home'],
  ['/g/abc', pages.NotFoundPage, ''],
])('the quest edition at %s', (address, page, frame) => {
  expect(findRoute(QUEST_TABLE.pages, address)?.page).toBe(page)
  expect(findRoute(QUEST_TABLE.frames, address)?.path).toBe(frame)
})
