import { expect, test } from 'vitest'
import { changesSince, mergeList, mergeRecord, textsOf } from './mergeRecords'

test('changesSince returns only the fields that differ, at any depth', () => {
  const before = { title: 'Mill', body: null, kinds: ['text'], place: { link: null, at: [1, 2] } }
  const after = { title: '', body: undefined, kinds: ['text'], place: { at: [1, 3] } }
  expect(changesSince(before, after)).toEqual({ title: '', place: { at: [1, 3] } })
  expect(changesSince(after, before)).toEqual({ title: 'Mill', place: { link: null, at: [1, 2] } })
})

test.each<[string, string, string, string, string]>([
  ['nobody changes anything', 'a b c', 'a b c', 'a b c', 'a b c'],
  ['both add an entry at the end', 'a b', 'a b mine', 'a b theirs', 'a b theirs mine'],
  ['both add an entry at the start', 'a b', 'mine a b', 'theirs a b', 'theirs mine a b'],
  ['both add an entry to an empty list', '', 'mine', 'theirs', 'theirs mine'],
  ['both add the same entry', 'a', 'a x', 'a x', 'a x'],
  ['both remove a different entry', 'a b c', 'b c', 'a b', 'b'],
  ['I remove an entry, others add one', 'a b c', 'a c', 'a b c d', 'a c d'],
  ['others remove an entry, I add one', 'a b c', 'a b c mine', 'a c', 'a c mine'],
  ['I reorder the list, others add an entry', 'a b c', 'c a b', 'a b x c', 'c a b x'],
  ['both move a different entry', 'a b c d', 'b a c d', 'd a b c', 'd b a c'],
  ['both move the same entry', 'a b c d', 'b c a d', 'b c d a', 'b c a d'],
  ['others reorder the list, I add an entry', 'a b c', 'a mine b c', 'c b a', 'c mine b a'],
  ['I remove one of two equal entries', 'a b a', 'a b', 'a b a c', 'a b c'],
])('merging lists: %s', (_, before, mine, theirs, expected) => {
  const names = (text: string) => text.split(' ').filter(Boolean)
  expect(mergeList(names(before), names(mine), names(theirs))).toEqual(names(expected))
  const records = (text: string) => names(text).map((url) => ({ alias: { url } }))
  expect(mergeList(records(before), records(mine), records(theirs))).toEqual(records(expected))
})

const session = (_id: string, members: object = {}) => ({ _id, title: _id, link: null, ...members })

test.each<[string, object, object, object, object]>([
  ['both change a different field', { a: 1, b: 1 }, { a: 2, b: 1 }, { a: 1, b: 3 }, { a: 2, b: 3 }],
  ['both change the same field', { a: 'old' }, { a: 'mine' }, { a: 'theirs' }, { a: 'mine' }],
  ['fields that I don’t send are left out', { a: 1 }, { a: 2 }, { a: 1, b: 1 }, { a: 2 }],
  ['I remove a link without knowing its id', { links: [{ url: '/a' }] }, { links: [] }, { links: [{ id: 'a', url: '/a' }] }, { links: [] }],
  [
    'both change a different nested field',
    { page: { top: { a: 1 }, b: 1 } },
    { page: { top: { a: 2 }, b: 1 } },
    { page: { top: { a: 1, c: 1 } } },
    { page: { top: { a: 2, c: 1 } } },
  ],
  [
    'both change the same list entry',
    { list: [session('yoga')] },
    { list: [session('yoga', { title: 'Morning yoga' })] },
    { list: [session('yoga', { link: '/y' }), session('tea')] },
    { list: [session('yoga', { title: 'Morning yoga', link: '/y' }), session('tea')] },
  ],
  [
    'I change an entry that others remove',
    { list: [session('yoga'), session('tea')] },
    { list: [session('yoga', { title: 'Morning yoga' }), session('tea')] },
    { list: [] },
    { list: [session('yoga', { title: 'Morning yoga' })] },
  ],
  [
    'entries without an id are matched by position',
    { levels: [{ image: '' }, { image: '' }] },
    { levels: [{ image: '/a' }, { image: '' }] },
    { levels: [{ image: '' }, { image: '/b' }] },
    { levels: [{ image: '/a' }, { image: '/b' }] },
  ],
  ['a range is replaced as a whole', { ages: [6, 9] }, { ages: [6, 12] }, { ages: [3, 9] }, { ages: [6, 12] }],
  [
    'a location is replaced as a whole',
    { location: { city: 'Porto', country: 'PT' } },
    { location: { city: 'Faro', country: 'PT' } },
    { location: { city: 'Vigo', country: 'ES' } },
    { location: { city: 'Faro', country: 'PT' } },
  ],
  [
    'only the role that I choose may read a card',
    { accessRoleWhitelist: [] },
    { accessRoleWhitelist: ['admin'] },
    { accessRoleWhitelist: ['view'] },
    { accessRoleWhitelist: ['admin'] },
  ],
  [
    'a card stays closed to members when I remove their role after another admin has replaced it',
    { accessRoleWhitelist: ['view'] },
    { accessRoleWhitelist: [] },
    { accessRoleWhitelist: ['admin'] },
    { accessRoleWhitelist: ['admin'] },
  ],
  [
    'each question keeps a single answer',
    { values: [{ id: 'soil', values: ['clay'] }] },
    { values: [{ id: 'soil', values: ['sand'] }] },
    {
      values: [
        { id: 'soil', values: ['peat'] },
        { id: 'sun', values: ['much'] },
      ],
    },
    {
      values: [
        { id: 'soil', values: ['sand'] },
        { id: 'sun', values: ['much'] },
      ],
    },
  ],
  [
    'questions added by both are renumbered',
    { fields: [{ id: 'a', index: 0 }] },
    {
      fields: [
        { id: 'a', index: 0 },
        { id: 'mine', index: 1 },
      ],
    },
    {
      fields: [
        { id: 'a', index: 0 },
        { id: 'theirs', index: 1 },
      ],
    },
    {
      fields: [
        { id: 'a', index: 0 },
        { id: 'theirs', index: 1 },
        { id: 'mine', index: 2 },
      ],
    },
  ],
])('merging records: %s', (_, before, mine, theirs, expected) => {
  expect(mergeRecord(before, mine, theirs)).toEqual(expected)
})

const call = (day: string, start: string, end: string, name: string) => ({
  event: {
    // The day of an older event, which has been moved since.
    date: '2026-12-01T00:00:00.000Z',
    dates: [{ startDate: `${day}T00:00:00.000Z` }],
    startTime: `${start}:00.000Z`,
    endTime: `${end}:00.000Z`,
    timeZone: { name },
  },
})
const BERLIN = 'Europe/Berlin'
const planned = call('2027-01-05', '2027-01-05T16:00', '2027-01-05T23:00', BERLIN)
const later = call('2027-01-05', '2027-01-05T17:00', '2027-01-06T00:00', BERLIN)
const onSummerDay = call('2027-07-06', '2027-07-06T15:00', '2027-07-06T22:00', BERLIN)
const inLisbon = call('2027-01-05', '2027-01-05T17:00', '2027-01-06T00:00', 'Europe/Lisbon')

test.each([
  ['day', onSummerDay, call('2027-07-06', '2027-07-06T16:00', '2027-07-06T23:00', BERLIN)],
  ['time zone', inLisbon, call('2027-01-05', '2027-01-05T18:00', '2027-01-06T01:00', 'Europe/Lisbon')],
])('an event is an hour later in its new %s if one person changes that, and another the hours', (_, moved, expected) => {
  expect(mergeRecord(planned, later, moved)).toEqual(expected)
  expect(mergeRecord(planned, moved, later)).toEqual(expected)
})

test('textsOf identifies texts by the key of their list entry, not by its index', () => {
  const event = { title: 'Fair', rsvpLink: '/r', sessions: [session('tea', { description: 'Bring a cup.' }), session('yoga')] }
  expect([...textsOf(event)]).toEqual([
    ['/title', 'Fair'],
    ['/sessions/tea 1/title', 'tea'],
    ['/sessions/tea 1/description', 'Bring a cup.'],
    ['/sessions/yoga 1/title', 'yoga'],
  ])
})

const lines = (text: string) => text.replaceAll(' | ', '\n\n').replaceAll(' / ', '\n')

test.each<[string, string, string, string, string, [string, string][]?]>([
  ['both change a different paragraph', 'one | two | three', 'One | two | three', 'one | two | Three', 'One | two | Three'],
  ['both change neighbouring paragraphs', 'one | two', 'One | two', 'one | Two', 'One | Two'],
  ['both add a paragraph at the same position', 'one | two', 'one | mine | two', 'one | theirs | two', 'one | theirs | mine | two'],
  ['both add a paragraph at the end', 'one', 'one | mine', 'one | theirs', 'one | theirs | mine'],
  ['both add the same paragraph', 'one', 'one | new', 'one | new', 'one | new'],
  [
    'I rewrite a paragraph and add one after it, others change the next',
    'the first | the second',
    'the first one | more | the second',
    'the first | the second one',
    'the first one | more | the second one',
  ],
  ['both remove a different paragraph', 'one | two | three', 'two | three', 'one | two', 'two'],
  [
    'I change a paragraph that others remove',
    'one | two | three',
    'one | two and a half | three',
    'one | three',
    'one | two and a half | three',
  ],
  [
    'others change a paragraph that I remove',
    'one | two | three',
    'one | three',
    'one | two and a half | three',
    'one | two and a half | three',
  ],
  [
    'I move a paragraph, others change it',
    'one | two | three',
    'three | one | two',
    'one | two | three more',
    'three | one | two | three more',
  ],
  [
    'both change a different sentence of one paragraph',
    'One. Two. Three.',
    'Only one. Two. Three.',
    'One. Two. Some three.',
    'Only one. Two. Three.',
    [['Only one. Two. Three.', 'One. Two. Some three.']],
  ],
  [
    'I rewrite a paragraph, others change one of its sentences',
    'One boat. Two oars. Three sails. | The end.',
    'We walk. | The end.',
    'One boat. Two red oars. Three sails. | The end.',
    'We walk. | The end.',
    [['We walk.', 'One boat. Two red oars. Three sails.']],
  ],
  ['both change the same paragraph', 'one | two', 'one | mine', 'one | theirs', 'one | mine', [['mine', 'theirs']]],
  ['both write into an empty text', '', 'mine', 'theirs', 'mine', [['mine', 'theirs']]],
  [
    'I rewrite the whole text, others change a paragraph',
    'one | two',
    'my | own | words',
    'one | theirs',
    'my | own | words',
    [['own', 'theirs']],
  ],
  ['I empty a text that others change', 'one', '', 'theirs', 'theirs'],
  [
    'I add an item to a list, others change another one',
    '- oars / - sails',
    '- oars / - sails / - ropes',
    '- two oars / - sails',
    '- two oars / - sails / - ropes',
  ],
  [
    'I add an item to a list, others add a paragraph after it',
    '- oars / - sails | The end.',
    '- oars / - sails / - ropes | The end.',
    '- oars / - sails | Ask Ann. | The end.',
    '- oars / - sails / - ropes | Ask Ann. | The end.',
  ],
  [
    'both change the same list item',
    '- oars / - sails',
    '- my oars / - sails',
    '- her oars / - tar / - sails',
    '- my oars / - tar / - sails',
    [['- my oars', '- her oars']],
  ],
])('merging texts: %s', (_, before, mine, theirs, expected, conflicts = []) => {
  const seen: string[][] = []
  const resolveConflict = (own: string | undefined, other: string, path: string) => {
    if (own === undefined) return other
    expect(path).toBe('/list/a 1/body')
    seen.push([own, other])
    return own
  }
  const record = (body: string) => ({ list: [{ _id: 'a', body: lines(body) }] })
  expect(mergeRecord(record(before), record(mine), record(theirs), resolveConflict)).toEqual(record(expected))
  expect(seen).toEqual(conflicts.map((versions) => versions.map(lines)))
})

test('a long text that both sides rewrote is one conflict, and merging it stays fast', () => {
  const lines = (word: string, length: number) => Array.from({ length }, (_, line) => `${word}${line.toString(36)}`).join('\n\n')
  const [mine, theirs] = [lines('b', 30_000), lines('c', 50_000)]
  const conflicts: unknown[] = []
  const resolveConflict = (own: string | undefined, ...others: unknown[]) => (own ? `${conflicts.push([own, ...others])}` : 'theirs')
  expect(mergeRecord({ body: lines('a', 60_000) }, { body: mine }, { body: theirs }, resolveConflict)).toEqual({ body: '1' })
  expect(conflicts).toEqual([[mine, theirs, '/body']])
})

test('edits of a text with thousands of lines are merged', () => {
  const songs = Array.from({ length: 6000 }, (_, line) => `Line ${line}`)
  const [mine, theirs] = [songs.with(10, 'Mine'), songs.with(5990, 'Theirs')]
  const join = (lines: string[]) => ({ body: lines.join('\n\n') })
  expect(mergeRecord(join(songs), join(mine), join(theirs))).toEqual(join(mine.with(5990, 'Theirs')))
})

test('all texts of a record together have a limit for the time that merging them takes', () => {
  const paragraphs = (word: string) => Array.from({ length: 2000 }, (_, line) => (line % 300 ? word : `${line}`)).join('\n\n')
  function timeFor(length: number) {
    const questions = (prompt: string) => ({ questions: Array.from({ length }, (_, _id) => ({ _id, prompt })) })
    const start = process.cpuUsage().user
    mergeRecord(questions(paragraphs('a')), questions(paragraphs('b')), questions('c'))
    return process.cpuUsage().user - start
  }
  expect(timeFor(200)).toBeLessThan(50 * timeFor(1))
})
