import type { Mark, Node, Schema } from 'prosemirror-model'

/** A random number generator from 0 to 1 with a seed, so that failures can be reproduced. */
export function randomFrom(seed: number) {
  let state = seed
  return () => {
    state = (state + 0x6d2b79f5) | 0
    let mixed = Math.imul(state ^ (state >>> 15), 1 | state)
    mixed = (mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)) ^ mixed
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 4294967296
  }
}

type Random = () => number

const pick = <Item>(random: Random, items: readonly Item[]): Item => items[Math.floor(random() * items.length)]
const randomList = <Item>(random: Random, limit: number, make: () => Item): Item[] =>
  Array.from({ length: 1 + Math.floor(random() * limit) }, make)

// Words, and pieces with a meaning in Markdown, in URLs or on pages.
const SCRAPS = [
  ...['word', 'an', 'x', '1', '2.', '3)', ' ', ' ', ' ', '  ', '日本語。', '「', 'مرحبا', '😀', '\u00a0', 'é', '(', ')', '.', ',', '"'],
  ...['*', '**', '_', '__', '~', '~~', '=', '==', '!', '!!', '`', '```', '\\', '\\n', ' \\n ', '[', ']', '[x]', '[ ] ', '![', '](', '|'],
  ...[
    '#',
    '# ',
    '-',
    '- ',
    '+ ',
    '* ',
    '>',
    '> ',
    ':',
    ':::',
    ':!:',
    '---',
    '<',
    '>',
    '<b>',
    '</b>',
    '<!--',
    '<!---->',
    '&',
    '&amp;',
    '&#35;',
  ],
  ...['@', '@ann', 'http://a.b/c', '<http://a.b>', 'a_b_c', 'a*b', 'javascript:', '[qv:A:B]', '[tr:a.b]', '$', '%20', '\t'],
]

export const randomText = (random: Random, limit = 6) => randomList(random, limit, () => pick(random, SCRAPS)).join('')

const URLS = [
  'http://a.b/c',
  'https://a.b/?x=1&copy=2&amp;y',
  'http://a.b/(c',
  'http://a.b/(c)~d*e_f',
  '/path',
  '#part',
  'mailto:a@b.c',
  'a.b',
  '',
]

function randomMarks(random: Random, schema: Schema): Mark[] {
  const names = ['strong', 'em', 'underline', 'strikethrough', 'mark', 'placeholder', 'code_inline', 'link']
  const chosen = names.filter((name) => random() < (name === 'code_inline' ? 0.06 : 0.22))
  return chosen.reduce<readonly Mark[]>((marks, name) => {
    return schema.mark(name, name === 'link' ? { href: pick(random, URLS) } : null).addToSet(marks)
  }, []) as Mark[]
}

function randomLine(random: Random, schema: Schema): Node[] {
  if (random() < 0.12) return []
  return randomList(random, 5, () => {
    const marks = randomMarks(random, schema)
    const kind = random()
    if (kind < 0.06) return schema.node('br', null, undefined, marks)
    if (kind < 0.1) return schema.node('image', { src: pick(random, URLS.slice(0, 5)), alt: randomText(random, 3) }, undefined, marks)
    if (kind < 0.13) return schema.node('mention', { id: 'u1', display: randomText(random, 2).trim() }, undefined, marks)
    return schema.text(randomText(random), marks)
  })
}

function randomBlocks(random: Random, schema: Schema, depth: number, limit = 4): Node[] {
  return randomList(random, limit, () => randomBlock(random, schema, depth))
}

function randomBlock(random: Random, schema: Schema, depth: number): Node {
  const paragraph = () => schema.node('paragraph', null, randomLine(random, schema))
  const kinds: (() => Node)[] = [
    paragraph,
    paragraph,
    () => schema.node('heading', { level: 1 + Math.floor(random() * 6) }, randomLine(random, schema)),
    () => schema.node('hr'),
    () => {
      const code = randomList(random, 4, () => randomText(random)).join('\n')
      return schema.node(pick(random, ['code_block', 'code_fence']), { language: pick(random, ['', 'css', 'a`b']) }, schema.text(code))
    },
    () => {
      const width = 1 + Math.floor(random() * 3)
      const cell = (type: string) => schema.node(type, null, randomList(random, 2, paragraph))
      const rows = randomList(random, 3, () => Array.from({ length: width }, () => cell('td')))
      rows.unshift(Array.from({ length: width }, () => cell('th')))
      return schema.node(
        'table',
        null,
        rows.map((cells) => schema.node('tr', null, cells)),
      )
    },
  ]
  const item = (type: string, attributes?: object) =>
    schema.node(type, attributes, [paragraph(), ...(random() < 0.4 ? randomBlocks(random, schema, depth - 1, 2) : [])])
  if (depth > 0) {
    kinds.push(
      () => schema.node('blockquote', null, randomBlocks(random, schema, depth - 1)),
      () => schema.node('container_notice', { style: pick(random, ['info', 'tip', 'note']) }, randomBlocks(random, schema, depth - 1)),
      () =>
        schema.node(
          'bullet_list',
          null,
          randomList(random, 3, () => item('list_item')),
        ),
      () =>
        schema.node(
          'ordered_list',
          { order: pick(random, [1, 1, 9, 99]) },
          randomList(random, 3, () => item('list_item')),
        ),
      () =>
        schema.node(
          'checkbox_list',
          null,
          randomList(random, 3, () => item('checkbox_item', { checked: random() < 0.5 })),
        ),
    )
  }
  return pick(random, kinds)()
}

export const randomDocument = (random: Random, schema: Schema) => schema.node('doc', null, randomBlocks(random, schema, 3, 5))

/** Random text with lines in stored format, from other editors, or made to break the parser. */
export function randomMarkdown(random: Random): string {
  const starts = [
    '',
    '',
    '',
    '# ',
    '* ',
    '- ',
    '1. ',
    '7) ',
    '> ',
    '>> ',
    '  ',
    '    ',
    '      ',
    '- [ ] ',
    '- [x] ',
    ':::',
    ':::tip',
    '```',
    '~~~',
    '| a | ',
    '|--|--|',
    '|:-:',
    '\\',
    '===',
    '---',
    '\t',
  ]
  return randomList(random, 14, () => pick(random, starts) + (random() < 0.25 ? '' : randomText(random))).join('\n')
}
