import { Fragment, type Node } from 'prosemirror-model'
import { describe, expect, test } from 'vitest'
import { randomDocument, randomFrom, randomMarkdown } from './randomDocuments'
import { MENTION_ADDRESS, storedAddress } from './reading/address'
import { documentTools } from './testing'
import { tidyInline } from './tidyInline'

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

const marksOf = (node: Node) =>
  node.marks.map((mark) => (mark.attrs.href === undefined ? mark : mark.type.create({ href: storedAddress(mark.attrs.href) })))

/** A document as it comes back from storage: mentions are links, a cell is one line, and blanks at the ends of lines are gone. */
function stored(node: Node): Node {
  const { mention, code_fence, code_block, image, paragraph } = schema.nodes
  if (node.type === mention) {
    const person = schema.mark('link', { href: MENTION_ADDRESS + node.attrs.id })
    return schema.text(
      `@${node.attrs.display}`,
      person.addToSet(marksOf(node).filter(({ type }) => !['link', 'code_inline'].includes(type.name))),
    )
  }
  if (node.type === image) return image.create({ ...node.attrs, src: storedAddress(node.attrs.src) }, null, marksOf(node))
  if (node.isInline) return node.mark(marksOf(node))
  if (node.type === code_fence) return code_block.create(node.attrs, node.content)
  if (node.isLeaf || node.type === code_block) return node
  const children = node.children.map(stored)
  if (node.type.spec.tableRole?.endsWith('cell')) {
    const line = children.flatMap(({ children: content }, index) => [...(index ? [br] : []), ...content])
    return node.copy(Fragment.from(paragraph.create(null, tidyInline(Fragment.fromArray(line), true))))
  }
  return node.copy(node.isTextblock ? tidyInline(Fragment.fromArray(children)) : Fragment.fromArray(children))
}


test('explore', { timeout: 3_000_000 }, () => {
  let bad = 0
  for (const seed of [234998, 245708, ...Array.from({ length: 60000 }, (_, i) => 500000 + i)]) {
    if (bad > 4) break
    const document = randomDocument(randomFrom(seed), schema)
    const text = write(document)
    const want = stored(document)
    if (text && !parse(text).eq(want)) {
      bad++
      const got = parse(text); const at = want.content.findDiffStart(got.content) ?? 0
      const w = want.resolve(Math.min(at, want.content.size)), h = got.resolve(Math.min(at, got.content.size))
      const line = text.split('\n')
      console.log('DOC', seed, w.nodeBefore?.toString().slice(0, 300), '|||', w.nodeAfter?.toString().slice(0, 400), JSON.stringify(w.nodeAfter?.attrs), '\n GOT', h.nodeBefore?.toString().slice(0, 300), '|||', h.nodeAfter?.toString().slice(0, 400), JSON.stringify(h.nodeAfter?.attrs), line.length)
    }
  }
  expect(bad).toBe(0)
})
