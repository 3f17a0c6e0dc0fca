import MarkdownIt, { type MarkdownIt as Tokenizer } from 'markdown-it'
import type { EmbedDescriptor } from '../../editorTypes'
import { breakRule } from './breakRule'
import { checkboxRule } from './checkboxRule'
import { embedsRule } from './embedsRule'
import { linkifyPlugin } from './linkifyPlugin'
import { markRule } from './markRule'
import { markupRule } from './markupRule'
import { noticesRule } from './noticesRule'
import { tablesRule } from './tablesRule'
import { underlineRule } from './underlineRule'
import { isSafeUrl, toStoredUrl } from './url'
import { verbatimRule } from './verbatimRule'

/** What every reader of stored texts knows, the editor and the pages alike. */
export function dialect(md: Tokenizer) {
  // A line like "[later]: ask Ann" would define a reference and vanish.
  md.disable('reference')
  md.validateLink = isSafeUrl
  // Addresses stay as they were written, or each saving would change them.
  md.normalizeLink = toStoredUrl
  md.normalizeLinkText = (url) => url
  md.use(breakRule)
    .use(checkboxRule)
    // "x==1 && y==2" is no highlight, but templates are also written in languages without blanks.
    .use(markRule({ delim: '==', mark: 'mark', tag: 'mark', insideWords: false }))
    .use(markRule({ delim: '!!', mark: 'placeholder', tag: 'span', insideWords: true }))
    .use(underlineRule)
    .use(noticesRule)
    .use(verbatimRule)
}

type Options = {
  embeds?: readonly EmbedDescriptor[]
  /** Whether plain addresses are links, as on the pages. */
  linkify?: boolean
}

/** The tokenizer from whose tokens the editor builds its documents. */
export function markdownRules({ embeds = [], linkify }: Options) {
  const md = new MarkdownIt('default').use(dialect).use(markupRule).use(tablesRule).use(embedsRule(embeds))
  return linkify ? md.use(linkifyPlugin) : md
}
