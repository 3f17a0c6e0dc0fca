import { readdirSync, readFileSync } from 'node:fs'
import { gql, InMemoryCache } from '@apollo/client'
import { buildASTSchema, concatAST, type GraphQLObjectType, isAbstractType, isInterfaceType, isObjectType, parse } from 'graphql'
import { describe, expect, it } from 'vitest'
import { appendUnique, interleave } from './cacheMerges'
import { POSSIBLE_TYPES } from './possibleTypes'
import { dataIdFromObject, TYPE_POLICIES } from './typePolicies'

const newCache = () => new InMemoryCache({ possibleTypes: POSSIBLE_TYPES, typePolicies: TYPE_POLICIES, dataIdFromObject })

const card = (_id: string, values: object = {}) => ({ __typename: 'ContentCard', _id, ...values })
const cards = (ids: string) => Array.from(ids, (_id) => card(_id))
const page = (ids: string, hasMore = true) => ({ __typename: 'PaginatedCards', cursor: ids.at(-1) ?? null, hasMore, results: cards(ids) })

/** Writes several results to one field and returns a function that reads it, by default with the last arguments. */
function cacheResults(field: string, selection: string, ...results: Array<[args: string, result: unknown]>) {
  const cache = newCache()
  const query = (args: string) => gql`{ field: ${field}${args && `(${args})`} ${selection} }`
  for (const [args, result] of results) cache.writeQuery({ query: query(args), data: { field: result } })
  return (args = results.at(-1)![0]) => cache.readQuery<{ field: never }>({ query: query(args) })?.field
}

const ids = (list: Array<{ _id: string }> | undefined) => list?.map(({ _id }) => _id).join('')

const PAGE = '{ __typename cursor hasMore results { __typename _id } }'
const LIST = '{ __typename _id }'

describe('paginated lists', () => {
  it.each([
    ['a page requested with a cursor is appended', ['limit: 2', page('ab')], ['limit: 2, cursor: "b"', page('bc', false)], 'abc'],
    ['a page requested without a cursor replaces the list', ['limit: 2', page('ab')], ['limit: 2', page('c')], 'c'],
    ['pages with different limits share one list', ['limit: 5', page('ab')], ['limit: 9, cursor: "b"', page('c')], 'abc'],
    ['each sort order has its own list', ['sortType: "az"', page('ab')], ['sortType: "live", cursor: "b"', page('c')], 'c'],
  ] as const)('%s', (_title, first, second, expected) => {
    const read = cacheResults('paginatedNewsFeed', PAGE, [...first], [...second])
    expect(read()).toMatchObject({ hasMore: second[1].hasMore, cursor: second[1].cursor })
    expect(ids((read() as unknown as ReturnType<typeof page>).results)).toBe(expected)
  })

  it("the next page of a group's members is appended, and the list of its admins stays as it is", () => {
    const cache = newCache()
    const query = (fields: string) => gql`{ groupById(_id: "g") { __typename _id ${fields} } }`
    const group = (lists: object) => ({ groupById: { __typename: 'Group', _id: 'g', ...lists } })
    const both = query(`owners(limit: 2) ${PAGE} members(limit: 2) ${PAGE}`)
    cache.writeQuery({ query: both, data: group({ owners: page('xy', false), members: page('ab') }) })
    cache.writeQuery({ query: query(`members(limit: 9, cursor: "b") ${PAGE}`), data: group({ members: page('bc', false) }) })
    expect(cache.readQuery({ query: both })).toMatchObject(group({ owners: page('xy', false), members: page('abc', false) }))
  })

  it('the events that interest the user are cached as one list, whatever the arguments of the query', () => {
    const read = cacheResults('myInterestedEvents', PAGE, ['limit: 3', page('ab')], ['limit: 9, cursor: "b"', page('c')])
    expect(ids((read('') as unknown as ReturnType<typeof page>).results)).toBe('abc')
  })

  it("cards of several pages are sorted by date if the sort type says so, or else stay in the server's order", () => {
    const dated = (text: string) => ({
      ...page(text),
      results: Array.from(text, (day) =>
        card(day, { rankOrder: Number(day), date: { __typename: 'CardDate', publish: `2024-01-0${day}` } }),
      ),
    })
    const selection = '{ __typename cursor hasMore results { __typename _id rankOrder date { publish } } }'
    const sortedBy = (sortType: string) => {
      const read = cacheResults(
        'userFeed',
        selection,
        [`_id: "x", sortType: "${sortType}"`, dated('13')],
        [`_id: "x", sortType: "${sortType}", cursor: "3"`, dated('2')],
      )
      return ids((read() as unknown as ReturnType<typeof page>).results)
    }
    expect([sortedBy('live'), sortedBy('oldestFirst'), sortedBy('ordered')]).toEqual(['321', '123', '132'])
  })

  it('recommendations have no id, so duplicates are recognized by their content', () => {
    const recommendations = (text: string) => ({
      __typename: 'RecommendationsForUser',
      recommendations: {
        __typename: 'PaginatedRecommendations',
        cursor: text,
        recommendations: cards(text).map((item) => ({ __typename: 'CardRecommendation', card: item })),
      },
    })
    const selection = '{ recommendations { cursor recommendations { __typename card { __typename _id } } } }'
    const read = cacheResults(
      'recommendationsForUser',
      selection,
      ['input: { types: ["card"], limit: 2 }', recommendations('ab')],
      ['input: { types: ["card"], limit: 2, cursor: "ab" }', recommendations('bc')],
    )
    const { recommendations: found } = read('input: { types: ["card"] }') as unknown as ReturnType<typeof recommendations>
    expect(ids(found.recommendations.map((entry) => entry.card))).toBe('abc')
  })
})

describe('plain lists', () => {
  it.each([
    ['childrenFromCard', 'url: "x"', 'ab', 'bc', 'abc'],
    ['booksFromShelf', 'url: "x"', 'ab', 'bc', 'bc'],
    ['listCards', '', 'ab', 'c', 'c'],
    ['getRandomEngagementCardSampling', 'cardBlacklist: ["a"]', 'ab', 'bc', 'abc'],
    // On a small site the new sample may hold nothing new: the shown cards must not disappear.
    ['getRandomEngagementCardSampling', '', 'ab', 'ba', 'ba'],
    ['getRandomEngagementCardSampling', '', 'abcd', 'xay', 'xayb'],
  ])('for %s(%s), the cached cards %s and new cards %s are merged into %s', (field, args, stored, incoming, expected) => {
    expect(ids(cacheResults(field, LIST, [args, cards(stored)], [args, cards(incoming)])())).toBe(expected)
  })

  const refs = (text: string) => Array.from(text, (__ref) => ({ __ref }))
  it('appendUnique leaves out duplicates, and interleave keeps at most three cached entries between the new ones', () => {
    expect(appendUnique(refs('ab'), refs('bc'))).toEqual(refs('abc'))
    expect(interleave(refs('abcd'), refs('xy'))).toEqual(refs('xayb'))
    expect(interleave(refs('abcd'), refs('uvwxy'))).toEqual(refs('uavbwcxy'))
    expect(interleave([], refs('xy'))).toEqual(refs('xy'))
  })
})

describe('merging records', () => {
  /** Writes two selections of one record and reads both. */
  function readMerged(first: [string, object], second: [string, object]) {
    const cache = newCache()
    for (const [selection, record] of [first, second])
      cache.writeQuery({ query: gql`{ record { __typename _id ${selection} } }`, data: { record } })
    return cache.readQuery<{ record: unknown }>({ query: gql`{ record { __typename _id ${first[0]} ${second[0]} } }` })?.record
  }
  const user = (values: object) => ({ __typename: 'User', _id: 'u', ...values })
  const payment = (values: object) =>
    user({ paymentSettings: { __typename: 'PaymentSettings', stripeCustomer: { __typename: 'StripeCustomer', id: 'c', ...values } } })

  it.each([
    [
      'a profile',
      ['profile { name }', user({ profile: { __typename: 'Profile', name: 'Ada' } })],
      ['profile { email }', user({ profile: { __typename: 'Profile', email: 'a@b.c' } })],
      { profile: { name: 'Ada', email: 'a@b.c' } },
    ],
    [
      'a customer inside the payment settings',
      ['paymentSettings { stripeCustomer { id default_source } }', payment({ default_source: 'card' })],
      ['paymentSettings { stripeCustomer { id name } }', payment({ name: 'Ada' })],
      { paymentSettings: { stripeCustomer: { id: 'c', default_source: 'card', name: 'Ada' } } },
    ],
  ] as Array<[string, [string, object], [string, object], object]>)('merges two results for %s', (_title, first, second, expected) => {
    expect(readMerged(first, second)).toMatchObject(expected)
  })

  it('the answers of two people to the same question stay separate', () => {
    const people = ['Ada', 'Ben'].map((name) => ({
      __typename: 'User',
      _id: name,
      customFields: [{ __typename: 'CustomField', values: [{ __typename: 'CustomFieldValue', id: 'question', values: [name] }] }],
    }))
    const query = gql`{ people { _id customFields { values { id values } } } }`
    const cache = newCache()
    cache.writeQuery({ query, data: { people } })
    expect(cache.readQuery({ query })).toMatchObject({ people })
  })

  it('a notification stream can have a different level in each channel', () => {
    const stream = (level: string) => ({ __typename: 'NotificationStream', _id: 's', level })
    const query = gql`{ channels { streams { _id level } } }`
    const cache = newCache()
    const channels = ['ALL', 'NONE'].map((level) => ({ __typename: 'NotificationChannel', streams: [stream(level)] }))
    cache.writeQuery({ query, data: { channels } })
    expect(cache.readQuery({ query })).toMatchObject({ channels })
  })

  it('the books of a shelf stay cached when a later query loads only its chapters', () => {
    const cache = newCache()
    const shelf = (args: string) => gql`{ shelf { __typename _id children${args} { __typename _id } } }`
    cache.writeQuery({ query: shelf(''), data: { shelf: card('shelf', { children: cards('ab') }) } })
    cache.writeQuery({ query: shelf('(restrictType: [chapter])'), data: { shelf: card('shelf', { children: [] }) } })
    expect(cache.readQuery({ query: shelf('') })).toMatchObject({ shelf: { children: cards('ab') } })
  })

  it.each([
    ['a result without messages keeps the cached messages of a conversation if the server has more', true, 'a'],
    ['a result without messages removes the cached messages of a conversation if the server has none', false, ''],
  ])('%s', (_title, hasMore, expected) => {
    const messages = (text: string, hasMore: boolean) => ({
      __typename: 'MessageThread',
      _id: 't',
      messages: { __typename: 'PaginatedMessages', hasMore, messages: Array.from(text, (_id) => ({ __typename: 'Message', _id })) },
    })
    const read = cacheResults(
      'thread',
      '{ __typename _id messages { hasMore messages { __typename _id } } }',
      ['', messages('a', true)],
      ['', messages('', hasMore)],
    )
    expect(ids((read() as unknown as ReturnType<typeof messages>).messages.messages)).toBe(expected)
  })
})

describe('type policies and the schema', () => {
  const folder = new URL('../graphql/schema/', import.meta.url)
  const files = readdirSync(folder).map((name) => parse(readFileSync(new URL(name, folder), 'utf8')))
  const types = buildASTSchema(concatAST(files)).getTypeMap()

  it('every type, field and argument in the type policies exists in the schema', () => {
    const unknown = Object.entries(TYPE_POLICIES).flatMap(([typeName, { fields = {} }]) => {
      const type = types[typeName] as GraphQLObjectType | undefined
      if (!type) return [typeName]
      return Object.entries(fields).flatMap(([name, policy]) => {
        const field = type.getFields()[name]
        const keyArgs = typeof policy === 'object' && Array.isArray(policy.keyArgs) ? policy.keyArgs : []
        const missing = keyArgs.filter((key) => typeof key === 'string' && !field?.args.some((argument) => argument.name === key))
        return field ? missing.map((key) => `${typeName}.${name}(${key})`) : [`${typeName}.${name}`]
      })
    })
    expect(unknown).toEqual([])
  })

  it('POSSIBLE_TYPES lists all unions and interfaces of the schema', () => {
    const members = Object.values(types).flatMap((type) => {
      if (!isAbstractType(type)) return []
      const names = isInterfaceType(type)
        ? Object.values(types).filter((other) => isObjectType(other) && other.getInterfaces().includes(type))
        : type.getTypes()
      return [[type.name, names.map(({ name }) => name).sort()]]
    })
    const listed = Object.entries(POSSIBLE_TYPES).map(([name, names]) => [name, [...names].sort()])
    expect(Object.fromEntries(listed)).toMatchObject(Object.fromEntries(members))
  })
})
