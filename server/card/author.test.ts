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
let open: string
beforeEach(async () => {
  village = openTestGroup()
  // A new chapter shows who wrote what.
  open = (await ask('anna', AttachedChapter, { parentUrl: village.book.url, title: 'Open' })).attachedChapter!.url!
  await ask('anna', UpdateCard, { cardUrl: open, allowPostbox: true })
})

const namesIn = (displaySocialHeaders: boolean | null) => ask('anna', UpdateCard, { cardID: village.chapter._id, displaySocialHeaders })
const write = async (input: object = {}) =>
  (await ask('ben', AttachedCard, { parentUrl: village.chapter.url, type: 'text', body: 'The treasurer is never there', ...input }))
    .attachedCard!
const authorFor = async (who: string | undefined, url: string) => {
  const { author, library_settings } = (await ask(who, SingleCardByURL, { url })).cardByUrl!
  return [author?._id, library_settings!.displaySocialHeaders]
}

test.each<[string, (url: string) => Promise<unknown>]>([
  ["isn't changed", async () => {}],
  ['is in a chapter that now shows authors', () => namesIn(true)],
  ['is in a chapter that now lets authors choose', () => namesIn(null)],
  ['is moved', (cardUrl) => ask('anna', MoveCard, { cardUrl, newParentUrl: open })],
  ['is copied', (cardUrl) => ask('anna', MoveCard, { cardUrl, newParentUrl: open, duplicate: true })],
  ['is copied with its chapter', () => namesIn(true).then(() => ask('anna', DuplicateCardWithChildren, { url: village.chapter.url }))],
  [
    'is reset to the settings of its chapter',
    () => namesIn(true).then(() => ask('anna', RunBulkCardJob, { input: { targets: [village.chapter._id] } })),
  ],
  [
    'is edited by others to show its author',
    (cardUrl) =>
      namesIn(null).then(() => expect(ask('anna', UpdateCard, { cardUrl, displaySocialHeaders: true })).rejects.toThrow('Only the author')),
  ],
])('an anonymous post stays anonymous when it %s', async (_, happen) => {
  await namesIn(false)
  const hidden = await write()
  await namesIn(null)
  const chosen = await write({ displaySocialHeaders: false })
  for (const { url } of [hidden, chosen]) await happen(url!)
  const posts = cards.list({ type: 'text' })
  expect(posts.length).toBeGreaterThan(1)
  for (const { url } of posts)
    expect(await Promise.all([undefined, 'cleo', 'ben'].map((who) => authorFor(who, url)))).toEqual([
      [undefined, false],
      [undefined, false],
      ['ben', false],
    ])
})

test("an anonymous post can't be given another author", async () => {
  await namesIn(false)
  await expect(ask('anna', UpdateCard, { cardUrl: (await write()).url, authorID: 'anna' })).rejects.toThrow("can't be given")
})

test('only the author of a post can show or hide their name, unless the channel hides all names', async () => {
  await namesIn(false)
  const { url } = await write()
  const sign = () => ask('ben', UpdateCard, { cardUrl: url, displaySocialHeaders: true })
  await expect(sign()).rejects.toThrow('Only the author')
  await ask('anna', MoveCard, { cardUrl: url!, newParentUrl: open })
  await sign()
  expect(await authorFor('cleo', url!)).toEqual(['ben', true])
  await expect(ask('anna', UpdateCard, { cardUrl: url, displaySocialHeaders: false })).rejects.toThrow('Only the author')
  const { updateFeatureConstraints } = (await ask('anna', SingleCardByURL, { url: url! })).cardByUrl!
  expect(updateFeatureConstraints!.featuresUserCanEdit!.filter((feature) => !feature!.canUpdate)).toMatchObject([
    { field: 'displaySocialHeaders' },
  ])
  await ask('ben', UpdateCard, { cardUrl: url, displaySocialHeaders: false })
  expect(await authorFor('cleo', url!)).toEqual([undefined, false])
})

test('an author can hide their name in a channel that shows names', async () => {
  const { url } = await write({ parentUrl: open, displaySocialHeaders: false })
  expect(await authorFor('cleo', url!)).toEqual([undefined, false])
})

test('a post stays anonymous after it was in a channel that hides names', async () => {
  const named = await write({ parentUrl: open })
  await namesIn(false)
  await ask('ben', MoveCard, { cardUrl: named.url!, newParentUrl: village.chapter.url })
  await namesIn(true)
  expect(await authorFor('cleo', named.url!)).toEqual([undefined, false])
})

test('making a post anonymous deletes the notifications that named its author', async () => {
  await namesIn(null)
  const { url } = await write({ body: 'Ask [Cleo](qv:userMention:cleo)' })
  await ask('ben', AddComment, { streamId: url!, body: '[Cleo](qv:userMention:cleo), please!' })
  const told = () => JSON.stringify(notifications.list({ user: 'cleo' })).match(/ben/g)?.length ?? 0
  expect(told()).toBeGreaterThan(1)
  await ask('ben', UpdateCard, { cardUrl: url, displaySocialHeaders: false })
  expect(told()).toBe(0)
})
