import {
  AttachedCard,
  AttachedChapter,
  DuplicateCardWithChildren,
  MoveCard,
  RunBulkCardJob,
  UpdateCard,
} from 'qv-core/graphql/card/generated/mutations'
import { SingleCardByURL } from 'qv-core/graphql/card/generated/queries'
import { AddComment } from 'qv-core/graphql/comment/generated/mutations'
import { beforeEach, expect, test } from 'vitest'
import { notifications } from '../notification/notificationRecords'
import { cards } from '../store/records'
import { ask } from '../testing/api'
import { openTestGroup, type TestGroup } from '../testing/testGroup'

let village: TestGroup
let openUrl: string
beforeEach(async () => {
  village = openTestGroup()
  // By default, a new chapter shows the names of authors.
  openUrl = (await ask('anna', AttachedChapter, { parentUrl: village.book.url, title: 'Open' })).attachedChapter!.url!
  await ask('anna', UpdateCard, { cardUrl: openUrl, allowPostbox: true })
})

const setShowsNames = (displaySocialHeaders: boolean | null) =>
  ask('anna', UpdateCard, { cardID: village.chapter._id, displaySocialHeaders })
const write = async (input: object = {}) =>
  (await ask('ben', AttachedCard, { parentUrl: village.chapter.url, type: 'text', body: 'The treasurer is never there', ...input }))
    .attachedCard!
const authorAndSetting = async (who: string | undefined, url: string) => {
  const { author, library_settings } = (await ask(who, SingleCardByURL, { url })).cardByUrl!
  return [author?._id, library_settings!.displaySocialHeaders]
}

test.each<[string, (url: string) => Promise<unknown>]>([
  ["isn't changed", async () => {}],
  ['is in a chapter that now shows authors', () => setShowsNames(true)],
  ['is in a chapter that now lets authors choose', () => setShowsNames(null)],
  ['is moved', (cardUrl) => ask('anna', MoveCard, { cardUrl, newParentUrl: openUrl })],
  ['is copied', (cardUrl) => ask('anna', MoveCard, { cardUrl, newParentUrl: openUrl, duplicate: true })],
  [
    'is copied with its chapter',
    () => setShowsNames(true).then(() => ask('anna', DuplicateCardWithChildren, { url: village.chapter.url })),
  ],
  [
    'is reset to the settings of its chapter',
    () => setShowsNames(true).then(() => ask('anna', RunBulkCardJob, { input: { targets: [village.chapter._id] } })),
  ],
  [
    'is edited by others to show its author',
    (cardUrl) =>
      setShowsNames(null).then(() =>
        expect(ask('anna', UpdateCard, { cardUrl, displaySocialHeaders: true })).rejects.toThrow('Only the author'),
      ),
  ],
])('an anonymous post stays anonymous when it %s', async (_, change) => {
  await setShowsNames(false)
  const hidden = await write()
  await setShowsNames(null)
  const chosen = await write({ displaySocialHeaders: false })
  for (const { url } of [hidden, chosen]) await change(url!)
  const posts = cards.list({ type: 'text' })
  expect(posts.length).toBeGreaterThan(1)
  for (const { url } of posts)
    expect(await Promise.all([undefined, 'cleo', 'ben'].map((who) => authorAndSetting(who, url)))).toEqual([
      [undefined, false],
      [undefined, false],
      ['ben', false],
    ])
})

test("an anonymous post can't be given another author", async () => {
  await setShowsNames(false)
  await expect(ask('anna', UpdateCard, { cardUrl: (await write()).url, authorID: 'anna' })).rejects.toThrow("can't be given")
})

test('only the author of a post can show or hide their name, unless the channel hides all names', async () => {
  await setShowsNames(false)
  const { url } = await write()
  const showName = () => ask('ben', UpdateCard, { cardUrl: url, displaySocialHeaders: true })
  await expect(showName()).rejects.toThrow('Only the author')
  await ask('anna', MoveCard, { cardUrl: url!, newParentUrl: openUrl })
  await showName()
  expect(await authorAndSetting('cleo', url!)).toEqual(['ben', true])
  await expect(ask('anna', UpdateCard, { cardUrl: url, displaySocialHeaders: false })).rejects.toThrow('Only the author')
  const { updateFeatureConstraints } = (await ask('anna', SingleCardByURL, { url: url! })).cardByUrl!
  expect(updateFeatureConstraints!.featuresUserCanEdit!.filter((feature) => !feature!.canUpdate)).toMatchObject([
    { field: 'displaySocialHeaders' },
  ])
  await ask('ben', UpdateCard, { cardUrl: url, displaySocialHeaders: false })
  expect(await authorAndSetting('cleo', url!)).toEqual([undefined, false])
})

test('an author can hide their name in a channel that shows names', async () => {
  const { url } = await write({ parentUrl: openUrl, displaySocialHeaders: false })
  expect(await authorAndSetting('cleo', url!)).toEqual([undefined, false])
})

test('a post that was moved to a channel that hides names stays anonymous when the channel shows names again', async () => {
  const named = await write({ parentUrl: openUrl })
  await setShowsNames(false)
  await ask('ben', MoveCard, { cardUrl: named.url!, newParentUrl: village.chapter.url })
  await setShowsNames(true)
  expect(await authorAndSetting('cleo', named.url!)).toEqual([undefined, false])
})

test('making a post anonymous deletes the notifications that named its author', async () => {
  await setShowsNames(null)
  const { url } = await write({ body: 'Ask [Cleo](qv:userMention:cleo)' })
  await ask('ben', AddComment, { streamId: url!, body: '[Cleo](qv:userMention:cleo), please!' })
  const countNamings = () => JSON.stringify(notifications.list({ user: 'cleo' })).match(/ben/g)?.length ?? 0
  expect(countNamings()).toBeGreaterThan(1)
  await ask('ben', UpdateCard, { cardUrl: url, displaySocialHeaders: false })
  expect(countNamings()).toBe(0)
})
