import { expect, test } from 'vitest'
import { changesSince, mergeList, mergeMembers, textsOf } from './mergeRecords'

test('the members that differ, however deep', () => {
  const before = { title: 'Mill', body: null, kinds: ['text'], place: { link: null, at: [1, 2] } }
  const after = { title: '', body: undefined, kinds: ['text'], place: { at: [1, 3] } }
  expect(changesSince(before, after)).toEqual({ title: '', place: { at: [1, 3] } })
  expect(changesSince(after, before)).toEqual({ title: 'Mill', place: { link: null, at: [1, 2] } })
})

test.each<[string, string, string, string, string]>([
  ['nothing has changed', 'a b c', 'a b c', 'a b c', 'a b c'],
  ['each adds one at the end', 'a b', 'a b mine', 'a b theirs', 'a b theirs mine'],
  ['each adds one in front', 'a b', 'mine a b', 'theirs a b', 'theirs mine a b'],
  ['each adds one to an empty list', '', 'mine', 'theirs', 'theirs mine'],
  ['both add the same', 'a', 'a x', 'a x', 'a x'],
  ['each takes out another', 'a b c', 'b c', 'a b', 'b'],
  ['I take out what others leave', 'a b c', 'a c', 'a b c d', 'a c d'],
  ['others take out what I leave', 'a b c', 'a b c mine', 'a c', 'a c mine'],
  ['I bring another order, others add one', 'a b c', 'c a b', 'a b x c', 'c a b x'],
  ['each moves another one', 'a b c d', 'b a c d', 'd a b c', 'd b a c'],
  ['both move the same one', 'a b c d', 'b c a d', 'b c d a', 'b c a d'],
  ['others bring another order, I add one', 'a b c', 'a mine b c', 'c b a', 'c mine b a'],
  ['one that stands there twice', 'a b a', 'a b', 'a b a c', 'a b c'],
])('a list: %s', (_, before, mine, now, expected) => {
  const [was, own, present, result] = [before, mine, now, expected].map((names) => names.split(' ').filter(Boolean)) as [
    string[],
    string[],
    string[],
    string[],
  ]
  expect(mergeList(was, own, present)).toEqual(result)
  const named = (names: string[]) => names.map((url) => ({ alias: { url } }))
  expect(mergeList(named(was), named(own), named(present))).toEqual(named(result))
})

const session = (_id: string, members: object = {}) => ({ _id, title: _id, link: null, ...members })

test.each<[string, object, object, object, object]>([
  ['each another member', { a: 1, b: 1 }, { a: 2, b: 1 }, { a: 1, b: 3 }, { a: 2, b: 3 }],
  ['both the same member', { a: 'old' }, { a: 'mine' }, { a: 'theirs' }, { a: 'mine' }],
  ['members that I don’t name', { a: 1 }, { a: 2 }, { a: 1, b: 1 }, { a: 2 }],
  [
    'deep inside',
    { page: { top: { a: 1 }, b: 1 } },
    { page: { top: { a: 2 }, b: 1 } },
    { page: { top: { a: 1, c: 1 } } },
    { page: { top: { a: 2, c: 1 } } },
  ],
  [
    'one entry of a list',
    { list: [session('yoga')] },
    { list: [session('yoga', { title: 'Morning yoga' })] },
    { list: [session('yoga', { link: '/y' }), session('tea')] },
    { list: [session('yoga', { title: 'Morning yoga', link: '/y' }), session('tea')] },
  ],
  [
    'an entry that I have changed and others take out',
    { list: [session('yoga'), session('tea')] },
    { list: [session('yoga', { title: 'Morning yoga' }), session('tea')] },
    { list: [] },
    { list: [session('yoga', { title: 'Morning yoga' })] },
  ],
  [
    'entries without a name, by their place',
    { levels: [{ image: '' }, { image: '' }] },
    { levels: [{ image: '/a' }, { image: '' }] },
    { levels: [{ image: '' }, { image: '/b' }] },
    { levels: [{ image: '/a' }, { image: '/b' }] },
  ],
  ['a range', { ages: [6, 9] }, { ages: [6, 12] }, { ages: [3, 9] }, { ages: [6, 12] }],
  [
    'an address',
    { location: { city: 'Porto', country: 'PT' } },
    { location: { city: 'Faro', country: 'PT' } },
    { location: { city: 'Vigo', country: 'ES' } },
    { location: { city: 'Faro', country: 'PT' } },
  ],
  [
    'answers: each question has one',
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
    'questions, which know their place',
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
])('two change %s', (_, before, mine, now, expected) => {
  expect(mergeMembers(before, mine, now)).toEqual(expected)
})

test('texts are found by their place, wherever their list has moved them', () => {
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
  ['another paragraph each', 'one | two | three', 'One | two | three', 'one | two | Three', 'One | two | Three'],
  ['neighbours', 'one | two', 'One | two', 'one | Two', 'One | Two'],
  ['each adds one at the same place', 'one | two', 'one | mine | two', 'one | theirs | two', 'one | theirs | mine | two'],
  ['each adds one at the end', 'one', 'one | mine', 'one | theirs', 'one | theirs | mine'],
  ['both add the same', 'one', 'one | new', 'one | new', 'one | new'],
  [
    'I write one anew and add another, others change the next',
    'the first | the second',
    'the first one | more | the second',
    'the first | the second one',
    'the first one | more | the second one',
  ],
  ['each takes out another', 'one | two | three', 'two | three', 'one | two', 'two'],
  ['what others take out and I change', 'one | two | three', 'one | two and a half | three', 'one | three', 'one | two and a half | three'],
  ['what I take out and others change', 'one | two | three', 'one | three', 'one | two and a half | three', 'one | two and a half | three'],
  ['I move one, others change it', 'one | two | three', 'three | one | two', 'one | two | three more', 'three more | one | two'],
  ['I change one, others move it', 'one | two | three', 'one | two | three more', 'three | one | two', 'three more | one | two'],
  ['both move the same of three', 'one | two | three', 'two | one | three', 'two | three | one', 'two | one | three'],
  ['both move the same', 'one | two | three | four', 'two | three | one | four', 'two | three | four | one', 'two | three | one | four'],
  [
    'I join two, others change the second',
    'the first | the second, which is long',
    'the first the second, which is long',
    'the first | the second, which is long, too',
    'the first the second, which is long, too',
  ],
  [
    'I move one, others write on in it',
    'One. | Two. | Three.',
    'Three. | One. | Two.',
    'One. | Two. | Three. Four.',
    'Three. Four. | One. | Two.',
  ],
  [
    'I part one, others move it and change its end',
    'One. Two. | Three.',
    'One. | Two. | Three.',
    'Three. | One. Two or so.',
    'Three. | One. | Two or so.',
  ],
  [
    'another sentence of one paragraph each',
    'One. Two. Three.',
    'Only one. Two. Three.',
    'One. Two. Some three.',
    'Only one. Two. Some three.',
  ],
  [
    'I write a paragraph anew, others change a sentence of it',
    'One boat. Two oars. Three sails. | The end.',
    'We walk. | The end.',
    'One boat. Two red oars. Three sails. | The end.',
    'We walk. | The end.',
    [['We walk.', 'One boat. Two red oars. Three sails.']],
  ],
  [
    'an item of a list that I move, and its numbers',
    '1. boil water / 2. add tea / 3. find a cup',
    '1. find a cup / 2. boil water / 3. add tea',
    '1. boil water / 2. add green tea / 3. find a cup / 4. wait',
    '1. find a cup / 2. boil water / 3. add green tea / 4. wait',
  ],
  [
    'two sentences with one mark, of which I move the second',
    '**One boat. Two oars.** | The end.',
    '**One boat.** | The end. **Two oars.**',
    '**One red boat. Two oars.** | The end.',
    '**One red boat.** | The end. **Two oars.**',
  ],
  [
    'a title that becomes a heading, and its words',
    'The boats | They are old.',
    '## The boats | They are old.',
    'The red boats | They are old.',
    '## The red boats | They are old.',
  ],
  ['both the same paragraph', 'one | two', 'one | mine', 'one | theirs', 'one | mine', [['mine', 'theirs']]],
  ['both a text without a paragraph', '', 'mine', 'theirs', 'mine', [['mine', 'theirs']]],
  ['one text written anew', 'one | two', 'my | own | words', 'one | theirs', 'my | own | words', [['my | own | words', 'one | theirs']]],
  ['I empty what others have changed', 'one', '', 'theirs', '', [['', 'theirs']]],
  ['lines of one list', '- oars / - sails', '- oars / - sails / - ropes', '- two oars / - sails', '- two oars / - sails / - ropes'],
  [
    'I add a line to a list, others a paragraph behind it',
    '- oars / - sails | The end.',
    '- oars / - sails / - ropes | The end.',
    '- oars / - sails | Ask Ann. | The end.',
    '- oars / - sails / - ropes | Ask Ann. | The end.',
  ],
  [
    'I do a task, others write it anew and another above it',
    '- [ ] mend the oars',
    '- [x] mend the oars',
    '- [ ] / - [ ] mend the old oars',
    '- [ ] / - [x] mend the old oars',
  ],
  [
    'the same line of a list',
    '- oars / - sails',
    '- my oars / - sails',
    '- her oars / - tar / - sails',
    '- my oars / - tar / - sails',
    [['- my oars', '- her oars']],
  ],
])('a text: %s', (_, before, mine, now, expected, conflicts = []) => {
  const asked: string[][] = []
  const resolveConflict = (own: string | undefined, theirs: string, place: string) => {
    if (own === undefined) return theirs
    expect(place).toBe('/list/a 1/body')
    asked.push([own, theirs])
    return own
  }
  const [was, own, present] = [before, mine, now].map((body) => ({ list: [{ _id: 'a', body: lines(body) }] }))
  expect(mergeMembers(was, own, present, resolveConflict)).toEqual({ list: [{ _id: 'a', body: lines(expected) }] })
  expect(asked).toEqual(conflicts.map((versions) => versions.map(lines)))
})

test('who has written a long text anew is asked about all of it, and nobody waits', () => {
  const lines = (word: string, many: number) => Array.from({ length: many }, (_, line) => `${word}${line.toString(36)}`).join('\n\n')
  const [mine, now] = [lines('b', 30_000), lines('c', 50_000)]
  const asked: unknown[] = []
  const resolveConflict = (...versions: unknown[]) => `${asked.push(versions)}`
  expect(mergeMembers({ body: lines('a', 60_000) }, { body: mine }, { body: now }, resolveConflict)).toEqual({ body: '1' })
  expect(asked).toEqual([[mine, now, '/body']])
})
