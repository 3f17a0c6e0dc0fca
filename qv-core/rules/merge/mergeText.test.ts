import { expect, test } from 'vitest'
import { mergeRecord } from './mergeRecords'

const mergeText = (before: string, mine: string, theirs: string, resolveConflict: Parameters<typeof mergeRecord>[3]) =>
  mergeRecord({ text: before }, { text: mine }, { text: theirs }, resolveConflict).text

const WORDS = 'the our boat rope tide wind oar mill bridge river child bread song night with under over runs brings old slow red'.split(' ')

/** Simulates three people editing one article. Every sentence has a unique number. */
function simulateAuthors(seed: number) {
  let state = seed
  const randomBelow = (limit: number) => {
    state = (state * 48_271) % 2_147_483_647
    return Math.floor((state / 2_147_483_647) * limit)
  }
  const pick = <Item>(items: readonly Item[]) => items[randomBelow(items.length)]!
  let count = 0
  const sentence = () => `No ${++count}: ${Array.from({ length: 4 + randomBelow(6) }, () => pick(WORDS)).join(' ')}.`
  const paragraph = () => Array.from({ length: 1 + randomBelow(4) }, sentence)
  const write = (article: string[][]) => article.map((each) => each.join(' ')).join('\n\n')
  const read = (text: string) => text.split('\n\n').map((each) => each.split(/(?<=\.) /))

  function edit(article: string[][]): string[][] {
    const [index, target] = [randomBelow(article.length), randomBelow(article.length)]
    const sentences = article[index]!
    const sentenceIndex = randomBelow(sentences.length)
    const others = article.toSpliced(index, 1)
    return pick([
      () => article.with(index, sentences.toSpliced(randomBelow(sentences.length + 1), 0, sentence())),
      () => article.with(index, sentences.with(sentenceIndex, sentences[sentenceIndex]!.replace(/\w+\.$/, `${pick(WORDS)}.`))),
      () => article.toSpliced(target, 0, paragraph()),
      () => others.toSpliced(target, 0, sentences),
      () => article.toSpliced(index, 1, sentences.slice(0, sentenceIndex), sentences.slice(sentenceIndex)),
      () => (index > 0 ? article.toSpliced(index - 1, 2, [...article[index - 1]!, ...sentences]) : article),
      () =>
        article
          .with(index, sentences.toSpliced(sentenceIndex, 1))
          .map((each, other) => (other === target ? [...each, sentences[sentenceIndex]!] : each)),
    ])().filter((each) => each.length > 0)
  }
  const rewrite = (text: string) => write(Array.from({ length: 1 + randomBelow(3) }).reduce(edit, read(text)))
  const all = () => Array.from({ length: count }, (_, index) => index + 1)
  return { original: write(Array.from({ length: 2 + randomBelow(5) }, paragraph)), rewrite, pick, all }
}

const numbersIn = (text: string) => new Set([...text.matchAll(/No (\d+):/g)].map(([, number]) => Number(number)))

test('no sentence is lost when three people move, split, join, add and edit at the same time, and keep both versions in a conflict', () => {
  for (let seed = 1; seed <= 3000; seed++) {
    const { original, rewrite, pick, all } = simulateAuthors(seed)
    const open = [original, original, original]
    let stored = original
    for (const author of [0, 1, pick([0, 1, 2]), 2, pick([0, 1, 2])]) {
      const before = open[author]!
      const mine = rewrite(before)
      const merged = mergeText(before, mine, stored, (own, theirs) => (own === undefined ? theirs : `${own}\n\n${theirs}`))
      expect(numbersIn(merged), JSON.stringify({ seed, before, mine, stored, merged }, null, 2)).toEqual(new Set(all()))
      stored = merged
      open[author] = pick([stored, before])
    }
  }
})

/** One block of each kind, with different texts for each `name`. */
const blocksOf = (name: string) => [
  `${name} boat`,
  `## ${name} boat`,
  `1. ${name} boat\n2. ${name} rope\n   1. ${name} tide`,
  `- [ ] ${name} boat\n- [x] ${name} rope`,
  `> ${name} boat\n>\n> ${name} rope`,
  `| ${name} boat | Rope |\n|----|----|\n| ${name} tide | Wind |`,
  `\`\`\`css\n${name} boat\n\n${name} rope\n\`\`\``,
  `:::tip\n${name} boat\n\n${name} rope\n:::`,
]

test('if two people change, remove or add different blocks, the result has both edits and nothing else', () => {
  const edits = (name: string) => (block: string, index: number) => [
    [block.replace(/boat/, 'ship')],
    [],
    [blocksOf(`New ${name}`).at(index - 3)!, block],
  ]
  for (const [index, first] of blocksOf('Old').entries()) {
    for (const second of blocksOf('Young')) {
      for (const mine of edits('my')(first, index)) {
        for (const theirs of edits('their')(second, index)) {
          const textOf = (...blocks: string[][]) => ['Top', ...blocks.flat(), 'End'].join('\n\n')
          const before = textOf([first], [second])
          const merged = mergeText(before, textOf(mine, [second]), textOf([first], theirs), (own, other) => (own ? 'A conflict' : other))
          expect(merged, JSON.stringify({ before, mine, theirs }, null, 2)).toBe(textOf(mine, theirs))
        }
      }
    }
  }
})

test('a paragraph that was moved next to a conflict is kept, whichever version the user chooses', () => {
  const merge = (choose: (own: string | undefined, theirs: string) => string) =>
    mergeText('Boat\n\nRope\n\nTide', 'My boat\n\nRope\n\nTide', 'Tide\n\nTheir boat\n\nRope', choose)
  expect(merge((own, theirs) => own ?? theirs)).toBe('Tide\n\nMy boat\n\nRope')
  expect(merge((_, theirs) => theirs)).toBe('Tide\n\nTheir boat\n\nRope')
})

test('merging keeps the formatting of the text around the changes', () => {
  const text = [
    'One.\n\n\n\n* a\n* b  \n  1. c\n\n     d \\n  \\n e\n\n| f. | g |\n|----|----|\n| h. i | |',
    '```\n  j. k\n\n\n  - l\n```\n\n> m\n>\n> n\n\n- [ ] \n- [x] o\n\n---\n\n\\\n\nLast.',
  ].join('\n\n')
  const merged = mergeText(text, `Mine.\n\n${text}`, `${text}\n\nTheirs.`, (own, theirs) => own ?? theirs)
  expect(merged).toBe(`Mine.\n\n${text}\n\nTheirs.`)
})

test.each([
  ['code blocks', '```css\na {}\n```', '```css\nb {}\n```'],
  ['tables', '| a | b |\n|----|----|\n| c | d |', '| e | f |\n|----|----|\n| g | h |'],
])('%s that two people add at the same position stay whole', (_, mine, theirs) => {
  const merged = mergeText('One.\n\nTwo.', `One.\n\n${mine}\n\nTwo.`, `One.\n\n${theirs}\n\nTwo.`, (own, other) => own ?? other)
  expect(merged).toBe(`One.\n\n${theirs}\n\n${mine}\n\nTwo.`)
})

test.each([
  [
    'a numbered list, although a new item changes the numbers after it',
    '1. Boil water\n2. Add tea\n3. Find a cup',
    '1. Sit down\n2. Boil water\n3. Add tea\n4. Find a cup',
    '1. Boil water\n2. Add green tea\n3. Find a cup',
    '1. Sit down\n2. Boil water\n3. Add green tea\n4. Find a cup',
  ],
  [
    'a numbered list by removing one of the first two items each',
    'Tea\n\n1. Boil water\n2. Warm the pot\n3. Add tea',
    'Tea\n\n1. Warm the pot\n2. Add tea',
    'Tea\n\n1. Boil water\n2. Add tea',
    'Tea\n\n2. Add tea',
  ],
  [
    'a numbered list with a picture by adding an item at the top and changing the last one',
    '1. Boil water\n\n   ![](/pot.jpg)\n2. Add tea',
    '1. Sit down\n2. Boil water\n\n   ![](/pot.jpg)\n3. Add tea',
    '1. Boil water\n\n   ![](/pot.jpg)\n2. Add green tea',
    '1. Sit down\n2. Boil water\n\n   ![](/pot.jpg)\n3. Add green tea',
  ],
  [
    'a numbered list in a notice by removing one of the first two items each',
    ':::tip\nTea\n\n1. Boil water\n2. Warm the pot\n3. Add tea\n:::',
    ':::tip\nTea\n\n1. Warm the pot\n2. Add tea\n:::',
    ':::tip\nTea\n\n1. Boil water\n2. Add tea\n:::',
    ':::tip\nTea\n\n2. Add tea\n:::',
  ],
  [
    'a table by removing the paragraph above it and renaming a column',
    'Sign up\n\n| Day |\n|----|\n| Monday |\n\nThanks',
    '| Weekday |\n|----|\n| Monday |\n\nThanks',
    'Sign up\n\n| Day |\n|----|\n| Monday |\n\nThank you',
    '| Weekday |\n|----|\n| Monday |\n\nThank you',
  ],
  [
    'a text by removing the list at its top and adding a paragraph there',
    '- Cups\n- Tea\n\nThanks',
    'Thanks',
    'Please bring\n\n- Cups\n- Tea\n\nThanks',
    'Please bring\n\nThanks',
  ],
  [
    'a text with an empty line by removing the paragraph above it and adding another',
    'Hello\n\n\nThanks',
    '\nThanks',
    'Hello\n\nPlease bring cups\n\n\nThanks',
    'Please bring cups\n\nThanks',
  ],
  [
    'a text with dates by removing the first and adding another',
    'Walks\n1. May: Mill',
    'Walks\n1. May: Mill\n2. May: Ferry',
    'Walks',
    'Walks\n2. May: Ferry',
  ],
  [
    'a text whose lines begin with dates',
    'Walks\n18. May: Mill\n25. May: Ferry',
    'Walks\n18. May: Mill\n26. May: Ferry',
    'Walks\n18. May: Old mill\n25. May: Ferry',
    'Walks\n18. May: Old mill\n26. May: Ferry',
  ],
  [
    'a list whose items only differ in their numbers',
    'Walks\n1. May\n2. May',
    'Walks\n1. May\n2. May\n3. May',
    'Walks\n1. May\n2. May\n3. May\n4. May',
    'Walks\n1. May\n2. May\n3. May\n4. May',
  ],
  [
    'a numbered list by repeating an item and changing it',
    '1. Boil water\n2. Wait\n3. Pour',
    '1. Boil water\n2. Wait\n3. Pour\n4. Wait',
    '1. Boil water\n2. Wait a minute\n3. Pour',
    '1. Boil water\n2. Wait a minute\n3. Pour\n4. Wait',
  ],
  [
    'a text by adding dates that only differ in the day',
    'Walks\n1. April',
    'Walks\n1. April\n1. May',
    'Walks\n1. April\n2. May',
    'Walks\n1. April\n2. May\n1. May',
  ],
])('two people can edit %s', (_, before, mine, theirs, merged) =>
  expect(mergeText(before, mine, theirs, (own, other) => (own ? 'A conflict' : other))).toBe(merged),
)

test('a text that the user has already replaced, though the response was lost, is replaced again', () => {
  expect(mergeText('one', 'one two three', 'one two', (own, theirs) => own ?? (theirs === 'one two' ? undefined : theirs))).toBe(
    'one two three',
  )
})
