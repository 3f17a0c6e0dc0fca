import type { MarkdownIt, Token } from 'markdown-it'
import { type Attrs, Fragment, Mark, type Node, type NodeType, type Schema } from 'prosemirror-model'
import { normalizeInline } from './normalizeInline'
import { plainParagraphs } from './plainParagraphs'

/** How to convert the Markdown tokens of one type. */
export type TokenSpec = {
  block?: string
  node?: string
  mark?: string
  getAttrs?: (token: Token) => Attrs | null
}

// These tokens have no closing token and contain their text.
const LEAF_TOKENS = new Set(['code_inline', 'code_block', 'fence'])

type OpenNode = { type: NodeType; attrs?: Attrs | null; content: Node[] }

/** Converts Markdown into documents of one schema. */
export class MarkdownParser {
  constructor(
    readonly schema: Schema,
    readonly tokenizer: MarkdownIt,
    readonly tokens: Record<string, TokenSpec>,
  ) {}

  /**
   * Text that can't be parsed is opened as plain text, so that no content is lost.
   * @param options.isPasted whether line ends within a paragraph become breaks instead of spaces, and asterisks within words remain text
   */
  parse(text: string, { isPasted = false } = {}): Node {
    try {
      const tokens = this.tokenizer.parse(text, { isPasted })
      const deepest = this.tokenizer.options.maxNesting! - 1
      if (tokens.some((token) => token.nesting === 1 && token.level >= deepest)) throw new Error('Nested too deeply')
      const document = this.build(tokens, isPasted)
      document.check()
      return document
    } catch (error) {
      console.warn('Opened as plain text', error)
      return this.schema.topNodeType.createAndFill(null, plainParagraphs(this.schema, text))!
    }
  }

  private build(tokens: readonly Token[], isPasted: boolean): Node {
    const { schema } = this
    const stack: OpenNode[] = [{ type: schema.topNodeType, content: [] }]
    // The same mark may be opened twice. It then lasts until the outer one is closed.
    let open: Mark[] = []
    let marks: readonly Mark[] = Mark.none
    const setOpen = (next: Mark[]) => {
      open = next
      marks = open.reduce((set, mark) => mark.addToSet(set), Mark.none)
    }
    const add = (node: Node) => stack.at(-1)!.content.push(node)
    const addText = (text: string, textMarks = marks) => text && add(schema.text(text, textMarks))

    const finish = ({ type, attrs, content }: OpenNode) => {
      const isLine = type.isTextblock && !type.spec.code
      const inCell = Boolean(stack.at(-1)?.type.spec.tableRole)
      const node = type.createAndFill(attrs, isLine ? normalizeInline(Fragment.fromArray(content), inCell) : content)
      if (!node) throw new Error(`Invalid content for a node of type ${type.name}`)
      return node
    }

    const addToken = (token: Token) => {
      if (token.type === 'inline') {
        token.children!.forEach(addToken)
        return setOpen([])
      }
      if (token.type === 'text') return addText(token.content)
      if (token.type === 'softbreak') return addText(isPasted ? '\n' : ' ')
      const spec = this.tokens[token.type.replace(/_(?:open|close)$/, '')]
      if (!spec) throw new Error(`No spec for tokens of type ${token.type}`)
      const attrs = token.nesting < 0 ? undefined : spec.getAttrs?.(token)
      if (spec.mark) {
        const mark = schema.mark(spec.mark, attrs)
        const innermost = open.findLastIndex(({ type }) => type === mark.type)
        if (token.nesting > 0) setOpen([...open, mark])
        else if (token.nesting < 0) setOpen(open.filter((_, index) => index !== innermost))
        else addText(token.content, mark.addToSet(marks))
      } else if (spec.node) {
        add(schema.node(spec.node, attrs, undefined, marks))
      } else if (LEAF_TOKENS.has(token.type)) {
        const text = token.content.replace(/\n$/, '')
        add(schema.node(spec.block!, attrs, text ? schema.text(text) : undefined))
      } else if (token.nesting > 0) {
        stack.push({ type: schema.nodes[spec.block!], attrs, content: [] })
      } else {
        add(finish(stack.pop()!))
      }
    }

    tokens.forEach(addToken)
    return finish(stack.pop()!)
  }
}
