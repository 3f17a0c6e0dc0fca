import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { GetTemplatesAvailableToUser, PaginatedNewsFeed, SingleCardByURL } from 'qv-core/graphql/card/generated/queries'
import { GetUserMessageThreads } from 'qv-core/graphql/message/generated/queries'
import { GroupById, PaginatedGroupTemplates } from 'qv-core/graphql/user/generated/queries'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { findAccount } from '../account/accounts'
import { hashPassword, matchesHash } from '../account/password'
import { settings } from '../settings'
import { openDatabase } from '../store/database'
import { cards, users } from '../store/records'
import { ask } from '../testing/api'
import { fillWithSample } from '.'
import { sampleAccounts } from './accounts'
import { idOf } from './timeline'

beforeAll(async () => {
  settings.dataFolder = await mkdtemp(join(tmpdir(), 'sample-'))
  openDatabase(':memory:')
  await fillWithSample()
})
afterAll(() => rm(settings.dataFolder, { recursive: true }))

test('cards and groups that the client opens by a fixed url or id exist, and everybody can view them', async () => {
  // Cards that the viewer can't read have no date.
  for (const url of ['quorvane', 'root', 'job-posting-formspec', 'volunteer-posting-formspec'])
    expect(await ask(undefined, SingleCardByURL, { url })).toMatchObject({ cardByUrl: { url, date: {} } })
  const home = await ask(undefined, GroupById, { _id: '686f6d6567726f7570000000' })
  expect(home.groupById?.profile?.full_name).toBe('Harbour Commons')
  expect((await ask(idOf('jonas'), PaginatedGroupTemplates)).paginatedGroupTemplates?.results).toHaveLength(2)
  const channels = await ask(idOf('jonas'), GetTemplatesAvailableToUser, { type: 'chapter' })
  expect(channels.getTemplatesAvailableToUser?.results).toHaveLength(3)
})

test('a member finds news and unread messages, and nothing is dated in the future', async () => {
  const feed = (await ask(idOf('alma'), PaginatedNewsFeed, { limit: 50 })).paginatedNewsFeed?.results ?? []
  expect(feed[0]).toMatchObject({ title: 'We planted 212 alders today', ratings_sentiment_score: 10 })
  expect(feed.length).toBeGreaterThan(25)
  expect(cards.first({}, '-published')!.date!.publish! < new Date().toISOString()).toBe(true)
  const inbox = await ask(idOf('alma'), GetUserMessageThreads, { hasUnreadMessages: true })
  expect(inbox.getUserMessageThreads?.threads).toHaveLength(2)
})

test('a sample account is listed with its password until the password is changed', async () => {
  const listed = () => sampleAccounts().join('\n')
  const password = /password (\S+)/.exec(listed())?.[1] ?? ''
  const noor = findAccount('noor@greenvalley.example')!
  expect(await matchesHash(password, noor.password)).toBe(true)
  users.update(noor._id, { password: await hashPassword('Another-1') })
  expect(listed()).not.toContain('noor')
  for (const { _id } of users.list()) users.update(_id, { password: null })
  expect(listed()).toBe('')
})
