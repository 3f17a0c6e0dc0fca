import { setBlockType } from 'prosemirror-commands'
import { textblockTypeInputRule } from 'prosemirror-inputrules'
import type { Node as DocumentNode, NodeSpec, NodeType } from 'prosemirror-model'
import { Plugin } from 'prosemirror-state'
import type { EditorView, NodeView } from 'prosemirror-view'
import { highlightPlugin } from '../../behaviours/highlightPlugin'
import type { Dictionary } from '../../dictionary'
import { type ShowToast, ToastType } from '../../editorTypes'
import { LANGUAGES } from '../../languages'
import { headingBackspace } from '../commands'
import { Node, type SchemaArguments } from '../Extension'
import type { TokenSpec } from '../MarkdownParser'
import type { NodeWriter } from '../serializing/MarkdownSerializer'

type CodeOptions = { dictionary: Dictionary; onShowToast?: ShowToast }

/** Returns a fence that is longer than any in the text. It is made of tildes if the language contains a backtick. */
function fenceFor(text: string, language: string): string {
  const character = language.includes('`') ? '~' : '`'
  const runs = text.match(new RegExp(`${character}+`, 'g')) ?? []
  return character.repeat(Math.max(3, ...runs.map((run) => run.length + 1)))
}

export class CodeFence extends Node<CodeOptions> {
  name = 'code_fence'
  schema: NodeSpec = {
    attrs: { language: { default: 'javascript' } },
    content: 'text*',
    marks: '',
    group: 'block',
    code: true,
    defining: true,
    draggable: false,
    // Allows leaving a code block at the start of a document with the arrow keys.
    createGapCursor: true,
    parseDOM: [{ tag: 'pre', preserveWhitespace: 'full', getAttrs: (element) => ({ language: element.dataset.language?.split(/\s/)[0] }) }],
    toDOM: ({ attrs }) => ['pre', { 'data-language': attrs.language }, ['code', 0]],
  }

  override toMarkdown: NodeWriter = (state, node) => {
    const { language } = node.attrs
    const text = node.textContent
    const fence = fenceFor(text, language)
    // A space separates the fence from a language that starts with the same character.
    const opening = language.startsWith(fence[0]) ? `${fence} ${language}` : fence + language
    state.write([opening, ...(text ? [text] : []), fence].join('\n'))
    state.closeBlock(node)
  }

  override get markdownToken() {
    return 'fence'
  }
  override parseMarkdown(): TokenSpec {
    return { block: 'code_block', getAttrs: ({ info }) => ({ language: info.trim() }) }
  }
  override commands({ type }: SchemaArguments<NodeType>) {
    return () => setBlockType(type)
  }
  override keys({ type }: SchemaArguments<NodeType>) {
    return { 'Shift-Ctrl-\\': setBlockType(type), Backspace: headingBackspace(type) }
  }
  override inputRules({ type }: SchemaArguments<NodeType>) {
    return [textblockTypeInputRule(/^```$/, type)]
  }

  override get plugins() {
    const draw = (node: DocumentNode, view: EditorView, getPos: () => number | undefined) =>
      new CodeBlockView(node, view, getPos, this.options)
    return [highlightPlugin(this.name), new Plugin({ props: { nodeViews: { [this.name]: draw } } })]
  }
}

export class CodeBlock extends CodeFence {
  override name = 'code_block'

  override get markdownToken() {
    return 'code_block'
  }
}

/** A code block with a language menu and a copy button. */
class CodeBlockView implements NodeView {
  dom = document.createElement('div')
  contentDOM = document.createElement('code')
  private select = document.createElement('select')

  constructor(
    private node: DocumentNode,
    private view: EditorView,
    private getPos: () => number | undefined,
    private options: CodeOptions,
  ) {
    this.select.append(...Object.entries(LANGUAGES).map(([key, name]) => new Option(name, key === 'none' ? '' : key)))
    this.select.ariaLabel = 'Language'
    this.select.addEventListener('change', this.handleLanguageChange)
    const copy = Object.assign(document.createElement('button'), { type: 'button', textContent: 'Copy' })
    copy.addEventListener('click', this.handleCopyToClipboard)
    const controls = document.createElement('div')
    controls.className = 'code-block-controls'
    controls.contentEditable = 'false'
    controls.append(this.select, copy)
    const pre = document.createElement('pre')
    pre.append(this.contentDOM)
    this.contentDOM.spellcheck = false
    this.dom.className = 'code-block'
    this.dom.append(controls, pre)
    this.update(node)
  }

  handleLanguageChange = () => {
    const position = this.getPos()
    if (position === undefined) return
    this.view.dispatch(this.view.state.tr.setNodeAttribute(position, 'language', this.select.value))
  }

  handleCopyToClipboard = async () => {
    await navigator.clipboard.writeText(this.node.textContent)
    this.options.onShowToast?.(this.options.dictionary.codeCopied, ToastType.Info)
  }

  update(node: DocumentNode) {
    if (node.type !== this.node.type) return false
    this.node = node
    this.dom.dataset.language = node.attrs.language
    this.select.value = node.attrs.language
    return true
  }

  // A click beside the controls must move the cursor into the text, or what is typed next would be lost.
  stopEvent = ({ target }: Event) => target instanceof Element && target.closest('select, button') !== null
  // Only ignore the controls: when the last character is deleted, the browser replaces `contentDOM`, and ProseMirror has to notice that.
  ignoreMutation = (mutation: { target: globalThis.Node }) => this.select.parentNode!.contains(mutation.target)
}
