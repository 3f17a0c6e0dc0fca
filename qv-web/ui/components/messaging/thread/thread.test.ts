import { describe, expect, it } from 'vitest'
import { getParticipantsLine } from '../participantsLine'
import { mergeNewestPage } from './cachedMessages'
import { getMentionParticipants } from './mentionParticipants'
import { getMessageActions } from './messageMenu'
import { layOutMessages, splitIntoChunks } from './threadLayout'

const at = (time: string, author: string) => ({ _id: time, created: `2024-03-${time}Z`, author: { _id: author } })

it('messages are sorted, show a date after a gap of a day, and name the author of consecutive messages only once', () => {
  const messages = [
    at('06T10:00:02', 'ben'),
    at('04T10:00:00', 'ben'),
    at('05T10:00:00', 'ben'),
    at('06T10:00:01', 'ben'),
    at('06T10:00:03', 'eva'),
  ]
  const rows = layOutMessages(messages).map(({ message, hasDivider, beginsRun }) => [
    message._id.slice(0, 2),
    ...[hasDivider && 'date', beginsRun && 'name'].filter(Boolean),
  ])
  expect(rows).toEqual([['04', 'name'], ['05'], ['06', 'date', 'name'], ['06'], ['06', 'name']])
})

it('a long conversation is split into chunks, which stay the same when messages are added at either end', () => {
  const numbered = (from: number, to: number) =>
    Array.from({ length: to - from }, (_, index) => ({ message: { _id: String(from + index) } }))
  const chunkStarts = new Set<string>()
  const chunksOf = (from: number, to: number) =>
    splitIntoChunks(numbered(from, to), chunkStarts).map(([first, ...rest]) => [first.message._id, rest.length + 1])
  expect(chunksOf(100, 115)).toEqual([['100', 15]])
  expect(chunksOf(85, 117)).toEqual([
    ['85', 15],
    ['100', 17],
  ])
  expect(chunksOf(85, 130)).toEqual([
    ['85', 15],
    ['100', 20],
    ['120', 10],
  ])
})

it('messages that arrive during a refetch are kept', () => {
  const page = (...ids: string[]) => ({ hasMore: true, messages: ids.map((_id) => ({ _id, created: _id })) }) as never
  const { messages } = mergeNewestPage(page('a', 'b', 'd'), page('b', 'c'), (page('a', 'b') as { messages: never }).messages)
  expect(messages?.map(({ _id }) => _id)).toEqual(['d', 'b', 'c', 'a'])
})

describe('the message list after a reconnection', () => {
  const page = (ids: string, hasMore: boolean) =>
    ({ hasMore, cursor: ids.at(-1), messages: Array.from(ids, (_id) => ({ _id, created: _id })) }) as unknown as Parameters<
      typeof mergeNewestPage
    >[0]
  it.each([
    ['keeps older messages and adds new ones', 'abcdef', 'efg', true, 'efgabcd'],
    ['drops deleted messages', 'abcdef', 'df', true, 'dfabc'],
    ['starts again if messages in between are missing', 'abc', 'xyz', true, 'xyz'],
    ['is replaced if the whole conversation was loaded', 'abc', 'bc', false, 'bc'],
  ])('%s', (_title, cached, fetched, hasMore, expected) => {
    expect(
      mergeNewestPage(page(cached, true), page(fetched, hasMore))
        .messages?.map(({ _id }) => _id)
        .join(''),
    ).toBe(expected)
  })
})

const people = (...names: string[]) =>
  names.map((name) => ({ user: { _id: name, type: name === 'Visitor' ? 'ephemeral' : 'normal', profile: { full_name: name } } }))

it.each([
  ['two people', ['Ada', 'Ben'], people('Ada', 'Ben'), null],
  ['three people', ['all', 'Ada', 'Ben', 'Cleo'], people('Ada', 'Ben', 'Cleo'), null],
  ['a group of two', ['all', 'admins', 'Ada', 'Ben'], people('Ada', 'Ben'), {}],
])('the suggestions for mentions in a conversation of %s are %j', (_title, expected, participants, group) => {
  expect(getMentionParticipants({ _id: 't', participants, group } as never).map(({ display }) => display)).toEqual(expected)
})

it.each([
  ['the viewer’s own message', ['Share', 'Edit', 'Delete'], { author: { _id: 'me' } }],
  ['a picture sent by somebody else', ['Share', 'Download', 'Flag'], { author: { _id: 'ben' }, attachment: { type: 'image' } }],
  ['a message that the viewer has flagged', ['Share'], { author: { _id: 'ben' }, userReportedViolations: [{}] }],
])('the menu of %s has the entries %j', (_title, expected, message) => {
  expect(getMessageActions(message as never, 'me')).toEqual(expected)
})

it.each([
  ['everybody, with visitors last', people('Visitor', 'Ada', 'Ben'), { line: 'Ada, Ben, Visitor' }],
  [
    'as many names as fit',
    people('Anna Maria Theodora Lindqvist', 'Benedict Archibald Carterson', 'Cleo', 'Dan'),
    {
      line: 'Anna Maria Theodora Lindqvist, Benedict Archibald Carterson, +2 more',
      allNames: 'Anna Maria Theodora Lindqvist, Benedict Archibald Carterson, Cleo, Dan',
    },
  ],
])('the line of participants shows %s', (_title, participants, expected) => {
  expect(getParticipantsLine({ participants } as never)).toEqual(expected)
})
