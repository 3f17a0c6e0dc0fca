import { DuplicateCardWithChildren, MoveCard, UpdateCard, UpdateCardRankOrder } from 'qv-core/graphql/card/generated/mutations'
import { beforeEach, expect, test } from 'vitest'
import { comments } from '../conversation/commentRecords'
import { cards } from '../store/records'
import { ask } from '../testing/api'
import { addPosts, openTestGroup, type TestGroup } from '../testing/testGroup'
import { cardHref, findCard } from './card'
import { marks, setMark } from './marks'
import { addCard, uniqueUrl } from './tree'

let village: TestGroup
beforeEach(() => {
  village = openTestGroup()
})

const order = () => cards.list({ parent: village.chapter._id }, { order: 'rankOrder' }).map(({ title }) => title)

test("the URL of a card never ends with a hyphen, because email programs don't count it as part of the link", () => {
  expect(uniqueUrl(`${'a'.repeat(59)}, b`)).toBe('a'.repeat(59))
})

test('the link to a container leads to its page, and the link to a card that belongs to a post leads to the post', () => {
  const { shelf, book, chapter } = village
  const [post] = addPosts(chapter, 'a')
  const library = addCard({ type: 'library', title: 'Books', url: 'books', author: 'anna' })
  const posting = addCard({ type: 'posting', title: 'Help', author: 'anna' }, post)
  const resources = addCard({ type: 'chapter', title: 'More', author: 'anna' }, post)
  expect([library, shelf, chapter, post, posting, resources].map(cardHref)).toEqual([
    '/library/books',
    `/s/${shelf.url}`,
    `/s/${shelf.url}/${book.url}/${chapter.url}`,
    '/c/a',
    '/c/a',
    '/c/a',
  ])
})

test.each<[string, object, string]>([
  ['to the front', { cardUrl: 'c', rightSiblingUrl: 'a' }, 'cabd'],
  ['between two others', { cardUrl: 'a', leftSiblingUrl: 'b', rightSiblingUrl: 'c' }, 'bacd'],
  ['to the end', { cardUrl: 'a', leftSiblingUrl: 'd' }, 'bcda'],
  ['to a position', { cardUrl: 'd', index: 1 }, 'adbc'],
  ['to its own position', { cardUrl: 'b', leftSiblingUrl: 'b', rightSiblingUrl: 'c' }, 'abcd'],
])('reordering moves a card %s', async (_name, place, expected) => {
  addPosts(village.chapter, 'a', 'b', 'c', 'd')
  const { updateCardRankOrder } = await ask('anna', UpdateCardRankOrder, place as never)
  expect(updateCardRankOrder!.updatedSiblings).toBe(false)
  expect(order().join('')).toBe(expected)
})

test('all cards of a chapter are renumbered when no position number is free between two of them', async () => {
  addPosts(village.chapter, 'a', 'b', 'c')
  let wasRenumbered = false
  for (let turn = 0; turn < 60; turn++) {
    const [first, second, third] = order() as string[]
    const variables = { cardUrl: third, leftSiblingUrl: first, rightSiblingUrl: second }
    const { updateCardRankOrder } = await ask('anna', UpdateCardRankOrder, variables)
    wasRenumbered ||= updateCardRankOrder!.updatedSiblings === true
    expect(order()).toEqual([first, third, second])
  }
  expect(wasRenumbered).toBe(true)
})

test.each<[string, string, string]>([
  ['post', 'chapter', 'no error'],
  ['post', 'book', "can't be placed in a book"],
  ['post', 'shelf', "can't be placed in a shelf"],
  ['chapter', 'book', 'no error'],
  ['chapter', 'shelf', "can't be placed in a shelf"],
  ['book', 'book', "can't be placed in a book"],
  ['chapter', 'chapter within it', "can't be placed in itself"],
])('moving a %s into a %s causes: %s', async (type, parentUrl, error) => {
  const library = addCard({ type: 'library', title: 'Library', author: 'anna' })
  const shelf = addCard({ type: 'shelf', title: 'Other', url: 'shelf', author: 'anna' }, library)
  const book = addCard({ type: 'book', title: 'Other', url: 'book', author: 'anna' }, shelf)
  addCard({ type: 'chapter', title: 'Other', url: 'chapter', author: 'anna' }, book)
  const [post] = addPosts(village.chapter, 'a')
  addCard({ type: 'chapter', title: 'Further', url: 'chapter within it', author: 'anna' }, post)

  const { url } = { post, chapter: village.chapter, book: village.book }[type]!
  const moving = ask('anna', MoveCard, { cardUrl: url, newParentUrl: parentUrl })
  if (error !== 'no error') return expect(moving).rejects.toThrow(error)
  expect((await moving).moveCard!.reference).toMatchObject({ shelfSource: { url: 'shelf' }, groupSource: null })
  expect(findCard('chapter within it')!.shelf).toBe(shelf._id)
})

test('a copied card has its own URLs, ids and ratings, and its links to cards that were copied with it lead to their copies', async () => {
  const [post, other] = addPosts(village.chapter, 'a', 'b')
  // Answers refer to the id of their question, so the copy needs a new one.
  const surveyQuestions = [{ _id: 'q', prompt: 'Why?' }]
  cards.update(post._id, { commentCount: 3, aliases: [{ url: 'b', type: 'text' }], surveyQuestions })
  const copy = (await ask('anna', DuplicateCardWithChildren, { url: village.book.url })).duplicateCardWithChildren!
  const [chapter] = cards.list({ parent: copy._id })
  const [first, second] = cards.list({ parent: chapter._id }, { order: 'rankOrder' })
  expect([first.title, second.title]).toEqual(['a', 'b'])
  expect(second.url).not.toBe(other.url)
  expect(first).toMatchObject({ aliases: [{ url: second.url }], date: { publish: post.date!.publish } })
  expect(first.commentCount).toBeUndefined()
  expect(first.surveyQuestions).toEqual([{ _id: expect.not.stringMatching(/^q$/), prompt: 'Why?' }])
  expect(order()).toEqual(['a', 'b'])
})

test('deleting a card also deletes everything below it, with its comments and bookmarks', async () => {
  const [post] = addPosts(village.chapter, 'a')
  setMark('bookmark', 'cleo', post._id)
  comments.insert({ stream: post._id, parentId: null, creator: 'cleo', body: 'Nice', publish: '' })
  await ask('anna', UpdateCard, { cardID: village.book._id, deleteCard: true })
  expect([village.book, village.chapter, post].map(({ _id }) => cards.get(_id))).toEqual([undefined, undefined, undefined])
  expect([marks.count({ target: post._id }), comments.count()]).toEqual([0, 0])
  expect(cards.get(village.shelf._id)).toBeDefined()
})

test("a library can't be deleted while it contains a group", async () => {
  const [library, other] = ['Books', 'Films'].map((title) => addCard({ type: 'library', title, author: 'sue' }))
  const moveGroup = (newParentUrl: string) => ask('sue', MoveCard, { cardUrl: village.shelf.url, newParentUrl })
  const deleteLibrary = () => ask('sue', UpdateCard, { cardID: library._id, deleteCard: true })
  await moveGroup(library.url)
  await expect(deleteLibrary()).rejects.toThrow('contains groups')
  await moveGroup(other.url)
  await deleteLibrary()
  expect([cards.get(library._id), cards.get(village.shelf._id)]).toMatchObject([undefined, { parent: other._id }])
})

test('only people who can delete a container see how many posts it contains', async () => {
  addPosts(village.chapter, 'a', 'b')
  const count = async (person: string) =>
    (
      await ask<{ card: { postCount: number | null } }>(person, 'query ($_id: String!) { card(_id: $_id) { postCount } }', {
        _id: village.shelf._id,
      })
    ).card.postCount
  expect([await count('anna'), await count('ben')]).toEqual([2, null])
})
