import MarkdownIt, { type MarkdownIt as Tokenizer } from 'markdown-it'
import type { EmbedDescriptor } from '../../editorTypes'
import { asterisksRule } from './asterisksRule'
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

/** The syntax of stored texts, which the editor and all pages share. */
export function dialect(md: Tokenizer) {
  // Otherwise a line like "[later]: ask Ann" would define a reference and disappear.
  md.disable('reference')
  md.validateLink = isSafeUrl
  // Keep URLs as they were written, or each save would change them.
  md.normalizeLink = toStoredUrl
  md.normalizeLinkText = (url) => url
  md.use(breakRule)
    .use(checkboxRule)
    // Text isn't highlighted inside words, so that "x==1 && y==2" remains unchanged. Placeholders may be inside words, because templates
    // are also written in languages without spaces.
    .use(markRule({ delim: '==', mark: 'mark', tag: 'mark', insideWords: false }))
    .use(markRule({ delim: '!!', mark: 'placeholder', tag: 'span', insideWords: true }))
    .use(underlineRule)
    .use(noticesRule)
    .use(verbatimRule)
}

type Options = {
  embeds?: readonly EmbedDescriptor[]
  /** Whether plain URLs become links, as they do on pages. */
  linkify?: boolean
}

/** The tokenizer for the editor's documents. */
export function markdownRules({ embeds = [], linkify }: Options) {
  const md = new MarkdownIt('default').use(dialect).use(markupRule).use(tablesRule).use(asterisksRule).use(embedsRule(embeds))
  return linkify ? md.use(linkifyPlugin) : md
}
