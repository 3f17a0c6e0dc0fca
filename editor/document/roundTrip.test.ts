import { Fragment, type Node } from 'prosemirror-model'
import { describe, expect, test } from 'vitest'
import { normalizeInline } from './normalizeInline'
import { MENTION_URL_PREFIX, toStoredUrl } from './parsing/url'
import { randomDocument, randomFrom, randomMarkdown } from './randomDocuments'
import { messageToMarkdown } from './serializing/esc'
import { documentTools } from './testing'

const { schema, parse, write } = documentTools()

type Content = (string | Node)[]
const inline = (content: Content) => content.filter(Boolean).map((piece) => (typeof piece === 'string' ? schema.text(piece) : piece))
const make =
  (type: string, attributes?: object) =>
  (...content: Content) =>
    schema.node(type, attributes, inline(content))
const marked = (mark: string, text: string, attributes?: object) => schema.text(text, [schema.mark(mark, attributes)])

const doc = make('doc')
const p = make('paragraph')
const br = schema.node('br')
const hr = schema.node('hr')
const quote = make('blockquote')
const bullets = make('bullet_list')
const todos = make('checkbox_list')
const item = make('list_item')
const todo = make('checkbox_item')
const notice = make('container_notice', { style: 'tip' })
const code = make('code_block', { language: 'css' })
const link = (text: string, href: string) => marked('link', text, { href })
const image = (src: string, alt: string | null = null) => schema.node('image', { src, alt })
const table = (...rows: Node[][][]) =>
  schema.node(
    'table',
    null,
    rows.map((cells, row) => make('tr')(...cells.map((cell) => make(row ? 'td' : 'th')(...cell)))),
  )

describe('converting to Markdown and back', () => {
  test.each<[string, Node, string]>([
    ['blank paragraphs', doc(p('a'), p(), p('b')), 'a\n\n\nb'],
    ['an empty document', doc(p()), ''],
    ['a break', doc(p('a', br, 'b')), 'a \\n b'],
    ['bold text that ends in a break', doc(p(marked('strong', 'a'), br, 'b')), '**a** \\n b'],
    ['a file path', doc(p('C:\\new\\notes')), 'C:\\\\new\\\\notes'],
    ['a comparison', doc(p('x==1 && y==2')), 'x==1 && y==2'],
    ['text between doubled punctuation marks', doc(p('!!Important!! __init__ ==x==')), '\\!\\!Important!! \\_\\_init\\_\\_ \\=\\=x=='],
    ['tags, URLs and entities', doc(p('<b> <http://a.b> &copy; <3')), '\\<b> \\<http://a.b> \\&copy; <3'],
    [
      'lines that begin like a quote, list or heading',
      doc(p('> a'), p('1) b'), p('2. c'), p('___'), p('# d'), quote(p('# e')), bullets(item(p('3. f')))),
      '\\> a\n\n1\\) b\n\n2\\. c\n\n\\_\\_\\_\n\n\\# d\n\n> \\# e\n\n* 3\\. f',
    ],
    ['a heading that ends in #', doc(make('heading', { level: 2 })('C #')), '## C \\#'],
    ['an underlined part of a word', doc(p('un', marked('underline', 'believ'), 'able')), 'un<!---->__believ__<!---->able'],
    ['bold before a word in Japanese', doc(p(marked('strong', '日本語。'), 'です')), '**日本語。**<!---->です'],
    ['a URL as a link', doc(p(link('http://a.b/~c*[d]', 'http://a.b/~c*[d]'))), '<http://a.b/~c*[d]>'],
    ['a URL with an open parenthesis', doc(p(link('a', 'http://a.b/%28c'))), '[a](http://a.b/%28c)'],
    [
      'a linked picture',
      doc(p('wow!', schema.node('image', { src: '/a.png' }, undefined, [schema.mark('link', { href: '/b' })]))),
      'wow\\![![](/a.png)](/b)',
    ],
    ['a picture with a description', doc(p(image('http://a.b/c.png', '[1] a*b'))), '![\\[1\\] a\\*b](http://a.b/c.png)'],
    ['code that contains a fence', doc(code('```\na\n```')), '````css\n```\na\n```\n````'],
    ['code that ends in a blank line', doc(code('a\n')), '```css\na\n\n```'],
    ['inline code with backticks and spaces', doc(p(marked('code_inline', 'a`b'), ' ', marked('code_inline', ' c '))), '`` a`b `` `  c  `'],
    ['an empty to-do item', doc(todos(todo(p()), todo(p('a')))), '- [ ]\n- [ ] a'],
    ['neighbouring lists', doc(bullets(item(p('a'))), bullets(item(p('b')))), '* a\n\n\n+ b'],
    [
      'a horizontal rule and a table in a list',
      doc(bullets(item(p('a'), hr, table([[p('b')]], [[p('c')]])))),
      '* a\n\n\n  ---\n\n  | b |\n  |----|\n  | c |',
    ],
    [
      'a notice in a notice in a quote',
      doc(quote(notice(p('a'), notice(p('b'))), p('c'))),
      '> \n> ::::tip\n> a\n>\n>\n> :::tip\n> b\n> :::\n> ::::\n>\n> c',
    ],
    [
      'pipes in a table',
      doc(table([[p('a|b')], [p()]], [[p(marked('code_inline', 'c|d'))], [p(marked('strong', 'e'))]])),
      '| a\\|b |    |\n|----|----|\n| `c\\|d` | **e** |',
    ],
    ['a group link and a translation tag', doc(p('[qv:A:Chess_Club] ', marked('strong', '[tr:a.b]'))), '[qv:A:Chess_Club] **[tr:a.b]**'],
  ])('keeps %s', (_name, document, text) => {
    expect(write(document)).toBe(text)
    expect(parse(text).toString()).toBe(document.toString())
    expect(parse(text).eq(document)).toBe(true)
  })

  test.each<[string, string, Node]>([
    ['a hard break', 'a  \nb\\\nc', doc(p('a', br, 'b', br, 'c'))],
    ['lines with only a backslash', 'a\n\\\n\\\nb', doc(p('a'), p(), p(), p('b'))],
    [
      'checkboxes among plain list items',
      '- [X] a\n- b\n\n1. [ ] c',
      doc(
        make('checkbox_list')(make('checkbox_item', { checked: true })(p('a'))),
        bullets(item(p('b'))),
        make('ordered_list')(item(p('[ ] c'))),
      ),
    ],
    ['a note in brackets', '[later]: ask Ann', doc(p('[later]: ask Ann'))],
    ['links that could run a script as text', '[a](javascript:alert(1)) <vbscript:b>', doc(p('[a](javascript:alert(1)) <vbscript:b>'))],
    [
      'HTML tags of older texts',
      '<p>a <b>b **c** d</b><br>\n<u>e</u> <A HREF="https://a.b/?x=1&amp;y">f</A></p><i>g',
      doc(p('a ', marked('strong', 'b c d'), br, marked('underline', 'e'), ' ', link('f', 'https://a.b/?x=1&y'), br, marked('em', 'g'))),
    ],
    ['unsupported HTML tags as text', '<script>a</script> <x>', doc(p('<script>a</script> <x>'))],
    ['a mention', '[@Ann](qv:userMention:7)', doc(p(link('@Ann', 'qv:userMention:7')))],
    ['nested notices with markers of the same length', ':::tip\na\n:::tip\nb\n:::\n:::', doc(notice(p('a'), notice(p('b'))))],
    [
      'a video URL next to other text as a link',
      '[https://video.example/a](https://video.example/a) b',
      doc(p(link('https://video.example/a', 'https://video.example/a'), ' b')),
    ],
  ])('parses %s', (_name, text, document) => {
    expect(parse(text).toString()).toBe(document.toString())
    expect(parse(text).eq(document)).toBe(true)
  })

  test('a line with only the URL of a video becomes an embed', () => {
    const text = 'a\n\n[https://video.example/a](https://video.example/a)\n\nb'
    expect(parse(text).child(1).type.name).toBe('embed')
    expect(write(parse(text))).toBe(text)
  })

  test('the lines of a message that was typed before the editor had loaded become one paragraph', () => {
    expect(parse(messageToMarkdown('- a\n\n*b* \n# c\n')).toString()).toBe(doc(p('- a', br, br, '*b*', br, '# c')).toString())
  })

  test('text that is nested too deeply is opened as plain text', () => {
    const text = `${'>'.repeat(200)} a`
    expect(parse(text).textContent).toBe(text)
  })

  test('cells that span several columns or rows keep the other cells in place', () => {
    const cell = (text: string, attributes?: object) => make('td', attributes)(p(text))
    const row = make('tr')
    const spanning = make('table')(
      row(cell('a', { colspan: 2 }), cell('b')),
      row(cell('c', { rowspan: 2 }), cell('d'), cell('e')),
      row(cell('f'), cell('g')),
    )
    expect(write(doc(spanning))).toBe('| a |    | b |\n|----|----|----|\n| c | d | e |\n|    | f | g |')
  })
})

const marksOf = (node: Node) =>
  node.marks.map((mark) => (mark.attrs.href === undefined ? mark : mark.type.create({ href: toStoredUrl(mark.attrs.href) })))

/** The document expected after a round trip: mentions are links, a cell is one line, and spaces at the ends of lines are gone. */
function stored(node: Node): Node {
  const { mention, code_fence, code_block, image, paragraph } = schema.nodes
  if (node.type === mention) {
    const person = schema.mark('link', { href: MENTION_URL_PREFIX + node.attrs.id })
    return schema.text(
      `@${node.attrs.display}`,
      person.addToSet(marksOf(node).filter(({ type }) => !['link', 'code_inline'].includes(type.name))),
    )
  }
  if (node.type === image) return image.create({ ...node.attrs, src: toStoredUrl(node.attrs.src) }, null, marksOf(node))
  if (node.isInline) return node.mark(marksOf(node))
  if (node.type === code_fence) return code_block.create(node.attrs, node.content)
  if (node.isLeaf || node.type === code_block) return node
  const children = node.children.map(stored)
  if (node.type.spec.tableRole?.endsWith('cell')) {
    const line = children.flatMap(({ children: content }, index) => [...(index ? [br] : []), ...content])
    return node.copy(Fragment.from(paragraph.create(null, normalizeInline(Fragment.fromArray(line), true))))
  }
  return node.copy(node.isTextblock ? normalizeInline(Fragment.fromArray(children)) : Fragment.fromArray(children))
}

// Run `SEED=123 npm test` to test other documents. A failure reports its seed.
const FIRST_SEED = Number(process.env.SEED ?? 1)
const seeds = (count: number) => Array.from({ length: count }, (_, index) => FIRST_SEED + index)

describe('converting to Markdown and back loses nothing', () => {
  test('for random documents', () => {
    for (const seed of seeds(500)) {
      const document = randomDocument(randomFrom(seed), schema)
      const text = write(document)
      if (text) expect(parse(text).eq(stored(document)), `seed ${seed}`).toBe(true)
    }
  })

  test('for random texts', () => {
    for (const seed of seeds(2000)) {
      const document = parse(randomMarkdown(randomFrom(seed)))
      const text = write(document)
      if (text) expect(parse(text).eq(document), `seed ${seed}`).toBe(true)
    }
  })
})
