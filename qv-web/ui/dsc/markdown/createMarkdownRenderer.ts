import 'editor/richText.css'
import { linkifyPlugin } from 'editor/document/parsing/linkifyPlugin'
import { dialect } from 'editor/document/parsing/markdownRules'
import { plainText } from 'editor/document/parsing/plainText'
import type { Highlighter } from 'editor/loadHighlighter'
import MarkdownIt, { type MarkdownIt as Markdown, type Token } from 'markdown-it'
import type { MarkdownRenderer } from 'qv-core/utilities/useMd'
import { getBackgroundImageSet } from '../image/backgroundImageSet'
import { groupCodeMarkdownPlugin } from './groupCodePlugin'
import { renderLinkOpen } from './renderLinkOpen'
import { sanitizeHtml } from './sanitizeHtml'
import { translateMarkdownPlugin } from './translatePlugin'
import './markdown.css'

const GUESSED_LANGUAGES = ['markup', 'css', 'javascript', 'json']

type RendererOptions = {
  t?: (key: string) => string
  highlighter?: Highlighter
  /** Called when code is first rendered and there is no highlighter yet. */
  onFirstCode?: () => void
}

function highlight(highlighter: Highlighter, code: string, language: string): string {
  const attempts = [
    () => (highlighter.getLanguage(language) ? highlighter.highlight(code, { language }).value : ''),
    () => highlighter.highlightAuto(code, GUESSED_LANGUAGES).value,
  ]
  for (const attempt of attempts) {
    try {
      const coloured = attempt()
      if (coloured) return coloured
    } catch (error) {
      console.error('Error highlighting markdown', error)
    }
  }
  return ''
}

/** Renders the elements that only the editor's Markdown dialect has. */
function renderDialect(md: Markdown) {
  const { rules } = md.renderer
  const withAttributes = (attributes: Record<string, string>) => (tokens: Token[], index: number) => {
    for (const [name, value] of Object.entries(attributes)) tokens[index].attrSet(name, value)
    return md.renderer.renderToken(tokens, index, md.options)
  }
  // Bullets and other marks are placed on the side where the text begins.
  for (const name of ['bullet_list_open', 'ordered_list_open', 'blockquote_open']) rules[name] = withAttributes({ dir: 'auto' })
  rules.table_open = () => '<div class="scrollable-wrapper"><div class="scrollable"><table dir="auto">'
  rules.table_close = () => '</table></div></div>'
  rules.placeholder_open = withAttributes({ class: 'template-placeholder' })
  rules.checkbox_list_open = withAttributes({ class: 'checkbox_list', dir: 'auto' })
  rules.checkbox_item_open = (tokens, index) => {
    const isChecked = Boolean(tokens[index].attrGet('checked'))
    const box = `<span class="markdown-box" role="img" aria-label="${isChecked ? 'Done' : 'To do'}"></span>`
    return `<li${isChecked ? ' class="checked"' : ''}>${box}<div>`
  }
  rules.checkbox_item_close = () => '</div></li>'
  rules.container_notice_open = (tokens, index) =>
    `<div class="notice-block ${md.utils.escapeHtml(tokens[index].info)}"><div class="icon"></div><div>`
  rules.container_notice_close = () => '</div></div>'
}

const PICTURE_WIDTH = 1200

/** Loads pictures no wider than the text column. */
function resizePictures({ renderer: { rules } }: Markdown) {
  const renderImage = rules.image!
  rules.image = (tokens, index, ...rest) => {
    const [src] = getBackgroundImageSet(tokens[index].attrGet('src')?.toString(), PICTURE_WIDTH)
    if (src) tokens[index].attrSet('src', src)
    return renderImage(tokens, index, ...rest)
  }
}

/** Removes blank paragraphs at the beginning and end of a text. */
function trimBlankParagraphs(md: Markdown) {
  md.core.ruler.push('trim_blank_paragraphs', (state) => {
    const { tokens } = state
    const isBlank = (index: number) => tokens[index]?.type === 'paragraph_open' && !tokens[index + 1].children?.length
    let [start, end] = [0, tokens.length]
    while (start < end && isBlank(start)) start += 3
    while (end > start && isBlank(end - 3)) end -= 3
    state.tokens = tokens.slice(start, end)
  })
}

const CACHE_SIZE = 300

/** The renderer of posts, comments and all other stored texts. It accepts the same dialect as the editor. */
export function createMarkdownRenderer({ t, highlighter, onFirstCode }: RendererOptions = {}): MarkdownRenderer {
  let wasRequested = false
  const md = new MarkdownIt({
    html: true,
    highlight: (code, language) => {
      if (highlighter) return highlight(highlighter, code, language)
      if (!wasRequested) onFirstCode?.()
      wasRequested = true
      return ''
    },
  })
  md.use(dialect)
    .use(linkifyPlugin)
    .use(groupCodeMarkdownPlugin)
    .use(translateMarkdownPlugin, t)
    .use(renderDialect)
    .use(resizePictures)
    .use(trimBlankParagraphs)
  md.renderer.rules.link_open = renderLinkOpen

  // Lists render the same texts again and again.
  const cache = new Map<string, string>()
  return {
    toPlainText: plainText,
    render(text) {
      let html = cache.get(text)
      if (html === undefined) {
        html = sanitizeHtml(md.render(text))
        if (cache.size >= CACHE_SIZE) cache.delete(cache.keys().next().value!)
        cache.set(text, html)
      }
      return html
    },
  }
}
