import type { SearchScope, SearchType } from 'qv-core/graphql/generated/schemaTypes'
import { RunSearchJob } from 'qv-core/graphql/search/generated/queries'
import { beforeAll, expect, test } from 'vitest'
import { setMark } from '../card/marks'
import { setTags } from '../card/tags'
import { comments } from '../conversation/commentRecords'
import { messages, setParticipants, threads } from '../conversation/threadRecords'
import { openDatabase } from '../store/database'
import { type CardRecord, cards, groups, memberships, pairId, users } from '../store/records'
import { timestamp } from '../store/timestamp'
import { ask } from '../testing/api'

beforeAll(() => {
  openDatabase(':memory:')
  const person = (_id: string, full_name: string, short_bio?: string) =>
    users.insert({ _id, type: 'normal', profile: { full_name, short_bio }, created: 0 })
  person('zoe', 'Zoë Lake')
  person('ben', 'Ben', 'Swims in every **lake**')
  person('eve', 'Eve Lakewood')
  person('pia', 'Pia')
  person('soren', 'Søren O’Neill', '在東京都工作')
  person('sorensen', 'Soren')
  setMark('block', 'eve', 'zoe')

  for (const level of ['public', 'secret'] as const) {
    const shelf = `${level}Shelf`
    groups.insert({
      _id: level,
      username: level,
      profile: { full_name: `Lake ${level}` },
      settings: { protectionLevel: level },
      shelf,
      created: 0,
      active: 0,
    })
    const card = (_id: string, parent: string | null, more: Partial<CardRecord>) =>
      cards.insert({ _id: level + _id, url: level + _id, type: 'text', parent: parent && level + parent, shelf, author: null, ...more })
    card('Shelf', null, { type: 'shelf', title: `Lakes, ${level}`, group: level })
    card('Book', 'Shelf', { type: 'book', title: 'Water' })
    card('Chapter', 'Book', { type: 'chapter', title: 'Lake views', prompt: 'Which lake is yours?' })
    card('Post', 'Chapter', { title: 'Morning', body: 'Fog over the *lake*' })
    comments.insert({
      _id: `${level}Comment`,
      stream: `${level}Post`,
      parentId: null,
      creator: 'ben',
      body: 'What a lake!',
      publish: timestamp(),
    })
  }
  memberships.insert({ _id: pairId('public', 'pia'), group: 'public', user: 'pia', standing: 'member', since: 0 })
  memberships.insert({ _id: pairId('secret', 'ben'), group: 'secret', user: 'ben', standing: 'member', since: 0 })

  threads.insert({
    _id: 't',
    threadType: 'MULTI_USER_CHAT',
    displayName: null,
    displayIcon: null,
    group: null,
    created: '',
    updated: '',
    spoken: null,
  })
  setParticipants('t', new Set(['ben', 'pia']))
  messages.insert({
    _id: 'm',
    thread: 't',
    author: 'pia',
    text: 'Meet me at the lake',
    attachment: null,
    created: timestamp(),
    updated: timestamp(),
  })
})

async function search(userId: string, text: string, filters?: SearchType[], scope?: SearchScope) {
  const { runSearchJob } = await ask(userId, RunSearchJob, { input: { text, filters, limit: 30, scopes: [scope ?? {}] } })
  return runSearchJob!.results!.results!.map(({ type, entity }) => `${type} ${entity!._id}`)
}

test.each<[string, string, SearchType[], string[]]>([
  ['zoe', 'lake', ['USER'], ['USER zoe', 'USER ben']],
  ['pia', 'LAKE zoe', ['USER'], ['USER zoe']],
  ['pia', 'la', ['USER'], ['USER eve', 'USER zoe', 'USER ben']],
  ['pia', 'ake', ['USER'], []],
  ['pia', 'soren', ['USER'], ['USER sorensen', 'USER soren']],
  ['pia', "o'neill", ['USER'], ['USER soren']],
  ['pia', '東京', ['USER'], ['USER soren']],
  ['pia', '京東', ['USER'], []],
  ['pia', '"lake" OR *', ['USER'], []],
  ['pia', 'evé lakewod', ['USER'], ['USER eve']],
  ['pia', 'sorem', ['USER'], ['USER sorensen', 'USER soren']],
  ['zoe', 'mornning', ['POST'], ['CONTENTCARD publicPost']],
  ['zoe', 'lake', ['GROUP'], ['GROUP public']],
  ['ben', 'lake', ['GROUP'], ['GROUP secret', 'GROUP public']],
  ['zoe', 'lake', ['COLLECTION', 'CHAPTER'], ['CONTENTCARD publicChapter']],
  ['zoe', 'lake', ['CHAPTER'], ['CONTENTCARD publicChapter']],
  ['zoe', 'lake', ['PROMPT'], ['PROMPT publicChapter']],
  ['zoe', 'fog', ['POST'], ['CONTENTCARD publicPost']],
  ['ben', 'fog', ['POST'], ['CONTENTCARD secretPost', 'CONTENTCARD publicPost']],
  ['zoe', 'lake', ['COMMENT'], ['COMMENT publicComment']],
  ['zoe', 'lake', ['MESSAGE'], []],
  ['pia', 'lake', ['MESSAGE'], ['MESSAGE m']],
])('a search by %s for %j among %j finds %j', async (userId, text, filters, expected) => {
  expect(await search(userId, text, filters)).toEqual(expected)
})

test('the first page of results mixes all types, and the next page continues without gaps or repetitions', async () => {
  const page = async (cursor?: string | null) =>
    (await ask('pia', RunSearchJob, { input: { text: 'lake', limit: 5, cursor } })).runSearchJob!.results!
  const first = await page()
  expect(first.results!.map(({ type }) => type)).toEqual(['USER', 'GROUP', 'CONTENTCARD', 'CONTENTCARD', 'PROMPT'])
  const second = await page(first.cursor)
  const ids = [...first.results!, ...second.results!].map(({ type, entity }) => `${type} ${entity!._id}`)
  expect(new Set(ids)).toEqual(new Set(await search('pia', 'lake')))
  expect(ids).toHaveLength(9)
  expect(first.results![0]!.highlights).toMatchObject([
    {
      path: 'profile.full_name',
      texts: [
        { type: 'text', value: 'Eve ' },
        { type: 'hit', value: 'Lakewood' },
      ],
    },
  ])
})

test.each<[string, SearchScope, string[]]>([
  [
    'pia',
    { type: 'GROUP', groupId: 'public' },
    ['CONTENTCARD publicChapter', 'PROMPT publicChapter', 'CONTENTCARD publicPost', 'COMMENT publicComment'],
  ],
  ['pia', { type: 'GROUP', groupId: 'secret' }, []],
  ['pia', { type: 'CONTENTCARD', cardUrl: 'publicChapter' }, ['CONTENTCARD publicPost', 'COMMENT publicComment']],
  ['pia', { type: 'CONTENTCARD', cardUrl: 'secretChapter' }, []],
])('a search by %s within %j only finds content there', async (userId, scope, expected) => {
  expect((await search(userId, 'lake', undefined, scope)).sort()).toEqual(expected.sort())
})

test('posts can be found by their tags', async () => {
  const { createTag } = await ask<{ createTag: { _id: string } }>('zoe', 'mutation { createTag(input: { label: "Herons" }) { _id } }')
  expect(await search('zoe', 'herons')).toEqual([])
  setTags('publicPost', [createTag._id])
  expect(await search('zoe', 'herons')).toEqual(['CONTENTCARD publicPost'])
})

test('all posts can be found by the new name of their tag', async () => {
  const { createTag } = await ask<{ createTag: { _id: string } }>('zoe', 'mutation { createTag(input: { label: "Swans" }) { _id } }')
  for (let index = 0; index < 25; index++) {
    const { _id } = cards.insert({ url: `swan${index}`, type: 'text', parent: 'publicChapter', shelf: 'publicShelf', author: 'zoe' })
    setTags(_id, [createTag._id])
  }
  await ask('zoe', `mutation { updateTag(input: { tagId: "${createTag._id}", label: "Storks" }) { _id } }`)
  await expect.poll(() => search('zoe', 'storks')).toHaveLength(25)
})

test('a post can be found by the texts of all its jobs, until they are deleted', async () => {
  const card = { shelf: 'publicShelf', author: null }
  cards.insert({ ...card, _id: 'fair', url: 'fair', type: 'mobilization', parent: 'publicChapter', title: 'Summer fair' })
  for (let index = 1; index <= 20; index++) {
    const body = `${'Please help us with this. '.repeat(60)} ${index === 20 ? 'Bring a lantern.' : ''}`
    cards.insert({ ...card, _id: `job${index}`, url: `job${index}`, type: 'posting', parent: 'fair', title: 'Helper', body })
  }
  expect(await search('zoe', 'lantern', ['POST'])).toEqual(['CONTENTCARD fair'])
  cards.remove('job20')
  expect(await search('zoe', 'lantern', ['POST'])).toEqual([])
})

test('the search index is updated when a post is edited or deleted', async () => {
  cards.update('publicPost', { title: 'Ocean' })
  expect(await search('zoe', 'morning')).toEqual([])
  expect(await search('zoe', 'ocean')).toEqual(['CONTENTCARD publicPost'])
  cards.remove('publicPost')
  expect(await search('zoe', 'ocean')).toEqual([])
})
