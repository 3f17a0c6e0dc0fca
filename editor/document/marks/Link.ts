import { toggleMark } from 'prosemirror-commands'
import { InputRule } from 'prosemirror-inputrules'
import type { MarkSpec, MarkType } from 'prosemirror-model'
import { type Command, Plugin } from 'prosemirror-state'
import { Mark, type SchemaArguments } from '../Extension'
import type { TokenSpec } from '../MarkdownParser'
import { isSafeUrl, MENTION_URL_PREFIX, mentionedId, toHref, toStoredUrl } from '../parsing/url'
import { markExtent } from '../queries'
import { escapeUrl } from '../serializing/esc'
import type { MarkWriter } from '../serializing/MarkdownSerializer'

type LinkOptions = {
  onKeyboardShortcut: () => void
  onClickLink?: (href: string, event: MouseEvent) => void
  onClickHashtag?: (href: string, event: MouseEvent) => void
  onHoverLink?: (event: MouseEvent) => boolean | undefined
}

const AUTOLINK = /^[a-z][a-z\d+.-]{1,31}:[^<>\s]*$/i

/**
 * If a link shows its own URL or mentions a person, a change of its text removes it. Otherwise, it would still open the old URL, which may
 * contain a secret key, or notify the wrong person. Pages make a link of the new URL. Only its start may be removed, as "https://" often is.
 */
const changedLinks = new Plugin({
  appendTransaction(transactions, { doc: before }, { doc, schema, tr }) {
    const change = before.content.findDiffStart(doc.content)
    if (change === null) return null
    const link = markExtent(before.resolve(change), schema.marks.link)
    if (!link) {
      // The keyboard of a phone may bring back a link that was removed. If it only deletes a word, the link after it isn't new.
      const isTyped = doc.content.findDiffEnd(before.content)!.a > change && transactions.some((each) => each.getMeta('composition'))
      const returned = isTyped && markExtent(doc.resolve(change), schema.marks.link)
      return returned ? tr.removeMark(change, returned.to, returned.mark) : null
    }
    const { href } = link.mark.attrs
    const shown = before.textBetween(link.from, link.to)
    const target = mentionedId(href) === null ? href.replace(/^\w+:(\/\/(www\.)?)?/, '') : shown
    const map = (position: number, side: number) => transactions.reduce((mapped, { mapping }) => mapping.map(mapped, side), position)
    const [from, to] = [map(link.from, -1), map(link.to, 1)]
    // If the whole text was replaced, a link in its place is a new one, such as a pasted title.
    const isReplaced = map(link.from, 1) >= map(link.to, -1)
    const isChanged = !isReplaced && shown.endsWith(target) && !doc.textBetween(from, to, ' ', ' ').includes(target)
    return isChanged ? tr.removeMark(from, to, link.mark) : null
  },
})

/** The link that an event happened on. Excludes the grips of tables, which are also `<a>` elements. */
const linkAt = ({ target }: Event) =>
  target instanceof Element ? target.closest<HTMLAnchorElement>('a[href]:not(.ProseMirror-widget)') : null

export class Link extends Mark<LinkOptions> {
  name = 'link'
  schema: MarkSpec = {
    attrs: { href: { default: '' } },
    inclusive: false,
    parseDOM: [
      {
        // Mentions as they are rendered on pages.
        tag: 'a.mention-link[href*="/u/"]',
        getAttrs: (element) => ({ href: MENTION_URL_PREFIX + decodeURIComponent(element.getAttribute('href')!.split('/u/')[1]) }),
      },
      {
        tag: 'a[href]',
        getAttrs: (element) => {
          const href = element.getAttribute('data-href') ?? element.getAttribute('href')!
          return isSafeUrl(href) && { href }
        },
      },
    ],
    toDOM: ({ attrs }) => ['a', { href: toHref(attrs.href), 'data-href': attrs.href, rel: 'noopener noreferrer nofollow' }, 0],
  }

  toMarkdown: MarkWriter = {
    open: '[',
    close: (mark) => `](${escapeUrl(mark.attrs.href)})`,
    /** A link whose text is its own URL is written as `<url>`. */
    isVerbatim: (mark, line, index) => {
      const node = line.child(index)
      const isAlone = [index - 1, index + 1].every((neighbour) => !mark.isInSet(line.maybeChild(neighbour)?.marks ?? []))
      return isAlone && node.marks.at(-1) === mark && AUTOLINK.test(node.text!) && toStoredUrl(node.text!) === toStoredUrl(mark.attrs.href)
    },
    writeVerbatim: (text) => `<${text}>`,
  }

  override parseMarkdown(): TokenSpec {
    return { mark: 'link', getAttrs: (token) => ({ href: token.attrGet('href') }) }
  }

  override commands({ type }: SchemaArguments<MarkType>) {
    return ({ href = '' }: { href?: string } = {}) => toggleMark(type, { href })
  }

  override keys({ type }: SchemaArguments<MarkType>): Record<string, Command> {
    return {
      'Mod-k': (state, dispatch) => {
        // Code blocks can't contain links.
        if (state.selection.$from.parent.type.spec.code) return true
        if (!state.selection.empty) return toggleMark(type, { href: '' })(state, dispatch)
        this.options.onKeyboardShortcut()
        return true
      },
    }
  }

  override inputRules({ type }: SchemaArguments<MarkType>) {
    return [
      new InputRule(
        /(?<![\p{L}\p{N}\])])\[([^[]+)\]\((\S+)\)$/u,
        (state, match, start, end) => {
          const [, text, href] = match
          if (!isSafeUrl(href)) return null
          return state.tr.replaceWith(start, end, state.schema.text(text, [type.create({ href })]))
        },
        { inCodeMark: false },
      ),
    ]
  }

  override get plugins() {
    const { onClickLink, onClickHashtag, onHoverLink } = this.options
    return [
      changedLinks,
      new Plugin({
        props: {
          handleDOMEvents: {
            mouseover: (_view, event) => (linkAt(event) && onHoverLink?.(event)) ?? false,
            click: (view, event) => {
              const link = linkAt(event)
              if (!link) return false
              if (view.editable && !event.metaKey) {
                // While editing, a click only places the cursor.
                event.preventDefault()
                return false
              }
              const href = link.getAttribute('href')!
              const isHashtag = href.startsWith('#') && onClickHashtag
              if (!isHashtag && !onClickLink) return false
              event.preventDefault()
              event.stopPropagation()
              if (isHashtag) onClickHashtag(href, event)
              else onClickLink?.(link.href, event)
              return true
            },
          },
        },
      }),
    ]
  }
}
