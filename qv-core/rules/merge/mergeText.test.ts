import { expect, test, vi } from 'vitest'
import { mergeText } from './mergeText'
import { passagesOf } from './sentences'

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

const numbersIn = (text: string) =>
  [...text.matchAll(/No (\d+):/g)].map(([, number]) => Number(number)).toSorted((one, other) => one - other)

test('no sentence is lost or duplicated when three people move, split, join, add and edit at the same time', () => {
  for (let seed = 1; seed <= 3000; seed++) {
    const { original, rewrite, pick, all } = simulateAuthors(seed)
    const open = [original, original, original]
    let stored = original
    for (const author of [0, 1, pick([0, 1, 2]), 2, pick([0, 1, 2])]) {
      const before = open[author]!
      const mine = rewrite(before)
      const merged = mergeText(before, mine, stored, (own, theirs) => own ?? theirs)
      expect(numbersIn(merged), JSON.stringify({ seed, before, mine, stored, merged }, null, 2)).toEqual(all())
      stored = merged
      open[author] = pick([stored, before])
    }
  }
})

test('no sentence is lost or duplicated when the user continues after a lost response and saves again', () => {
  for (let seed = 1; seed <= 1000; seed++) {
    const { original, rewrite, all } = simulateAuthors(seed)
    const [others, first] = [rewrite(original), rewrite(original)]
    const stored = mergeText(original, first, others, (own, theirs) => own ?? theirs)
    const second = rewrite(first)
    const removed = passagesOf(first).filter((passage) => !passagesOf(second).includes(passage))
    const merged = mergeText(original, second, stored, (own, theirs) => own ?? (removed.includes(theirs) ? undefined : theirs))
    expect(numbersIn(merged), JSON.stringify({ seed, original, first, second, stored, merged }, null, 2)).toEqual(all())
  }
})

test('merging keeps the formatting of the text around the changes', () => {
  const text = [
    'One.\n\n\n\n* a\n* b  \n  1. c\n\n     d \\n  \\n e\n\n| f. | g |\n|----|----|\n| h. i | |',
    '```\n  j. k\n\n\n  - l\n```\n\n> m\n>\n> n\n\n- [ ] \n- [x] o\n\n---\n\n\\\n\n日本語。日本語。\n\nLast.',
  ].join('\n\n')
  const merged = mergeText(text, `Mine.\n\n${text}`, `${text}\n\nTheirs.`, (own, theirs) => own ?? theirs)
  expect(merged).toBe(`Mine.\n\n${text}\n\nTheirs.`)
})

const TABLE = ['| Day | Who |', '|----|----|', '| Mon. early | Ann. B. |', '| Tue. late | Bo. |']
const CODE = ['```js', '', '    boat.start(); // One. Two.', '', '    boat.stop();', '```']

test.each<[string, string[], string[], string[], string[]]>([
  [
    'both change a different row',
    TABLE,
    TABLE.with(2, '| Mon. | Ann. |'),
    [...TABLE, '| Wed. | Cy. |'],
    [...TABLE.with(2, '| Mon. | Ann. |'), '| Wed. | Cy. |'],
  ],
  [
    'both change a different line of code',
    CODE,
    CODE.toSpliced(4, 1),
    CODE.with(2, '    boat.go();'),
    CODE.toSpliced(4, 1).with(2, '    boat.go();'),
  ],
  [
    'one person removes code that the other changes',
    ['One.', '', ...CODE],
    ['One.'],
    ['One.', '', ...CODE.with(4, 'stop()')],
    ['One.', '', ...CODE.with(4, 'stop()')],
  ],
  [
    'both add code at the same position',
    ['One.'],
    ['One.', '', ...CODE],
    ['One.', '', '```js', 'row()', '```'],
    ['One.', '', '```js', 'row()', '```', '', ...CODE],
  ],
])('merging keeps tables and code blocks whole: %s', (_, before, mine, theirs, expected) => {
  const textOf = (lines: string[]) => ['First.', '', ...lines, '', 'Last.'].join('\n')
  const merged = mergeText(textOf(before), textOf(mine), textOf(theirs), (own, other) => own ?? other)
  expect(merged).toBe(textOf(expected))
})

test.each([
  ['one person joins two sentences, the other changes one of them', ['a cake', 'a small cake'], ['. Bring', ', and bring']],
  ['both join sentences, and have one of these in common', ['. Bring', ', and bring'], ['. Bye', ' and bye']],
  ['one person splits a sentence, the other changes it', ['cake for', 'cake. For'], ['a cake', 'a small cake']],
])('when sentences are joined or split, one conflict covers all of their parts: %s', (_, myEdit, theirEdit) => {
  const before = 'Hello. We meet on Monday at nine. Bring a cake for the class. Bye to everyone.'
  const [mine, theirs] = [myEdit, theirEdit].map(([from, to]) => before.replace(from!, to!)) as [string, string]
  for (const [one, other] of [
    [mine, theirs],
    [theirs, mine],
  ] as const) {
    for (const chosen of [0, 1] as const) {
      const choose = vi.fn((...versions: [string | undefined, string]) => versions[chosen])
      expect(mergeText(before, one, other, choose)).toBe([one, other][chosen])
      expect(choose).toHaveBeenCalledTimes(1)
    }
  }
})

test('merging stays fast when all sentences of a long text were joined', () => {
  const before = Array.from({ length: 5000 }, (_, index) => `The boat ${index} runs over an old bridge.`).join(' ')
  const start = performance.now()
  mergeText(before, before.replaceAll('. The', ' and the'), before.replaceAll('old', 'red'), (own, theirs) => own ?? theirs)
  expect(performance.now() - start).toBeLessThan(10_000)
})
