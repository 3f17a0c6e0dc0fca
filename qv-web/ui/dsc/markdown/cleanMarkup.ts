import createPurifier from 'dompurify'
import { isOwnPicture } from 'qv-core/rules/ownPictures'
import { isOwnFile } from 'qv-core/services/files/ownFiles'

const TAGS = [
  ...['p', 'br', 'hr', 'h1', 'h2', 'h3', 'h4', 'h5', 'h6', 'strong', 'b', 'em', 'i', 'u', 's', 'del', 'mark', 'sub', 'sup', 'small'],
  ...['ul', 'ol', 'li', 'blockquote', 'pre', 'code', 'table', 'thead', 'tbody', 'tr', 'th', 'td', 'a', 'span', 'div', 'img'],
]
const ATTRIBUTES = [
  'class',
  'href',
  'target',
  'title',
  'style',
  'src',
  'alt',
  'width',
  'height',
  'start',
  'role',
  'aria-label',
  'dir',
  'data-window',
]

// Any other class could borrow the look of the page around the text, or cover it.
const CLASS =
  /^(?:hljs(?:-[\w-]+)?|\w+_|language-[\w-]+|mention-link|no-pointer-event|qv-markdown-join-group|join-group-(?:thumb|text|title)|template-placeholder|checkbox_list|checked|markdown-box|notice-block|icon|info|tip|warning|scrollable(?:-wrapper)?)$/
const STYLES: Record<string, RegExp> = {
  SPAN: /^background-image: ?url\(["']?(?:https?:\/)?\/[^"'()\s\\]*["']?\);?$/,
  TH: /^text-align: ?(?:left|center|right);?$/,
  TD: /^text-align: ?(?:left|center|right);?$/,
}

const purifier = createPurifier(window)
purifier.addHook('uponSanitizeAttribute', (node, attribute) => {
  const { attrName, attrValue } = attribute
  if (attrName === 'style') attribute.keepAttr = STYLES[node.tagName]?.test(attrValue) ?? false
  if (attrName !== 'class') return
  attribute.attrValue = attrValue
    .split(/\s+/)
    .filter((name) => CLASS.test(name))
    .join(' ')
  attribute.keepAttr = attribute.attrValue !== ''
})

const isOwn = (address: string) => address.startsWith('data:') || isOwnFile(address) || isOwnPicture(address.replace(location.origin, ''))

/** What people say to each other loads no picture from elsewhere, which would tell its owner who reads it. It becomes a link. */
export function withoutForeignPictures(html: string): string {
  if (!/<img|url\(/.test(html)) return html
  const page = document.createElement('template')
  page.innerHTML = html
  for (const picture of page.content.querySelectorAll('img')) {
    if (isOwn(picture.getAttribute('src') ?? '')) continue
    const link = document.createElement('a')
    link.href = picture.getAttribute('src') ?? ''
    link.target = '_blank'
    link.textContent = picture.alt || link.href
    picture.replaceWith(link)
  }
  for (const each of page.content.querySelectorAll<HTMLElement>('[style*="url("]'))
    if (!isOwn(/url\(["']?([^"')]+)/.exec(each.style.backgroundImage)?.[1] ?? '')) each.removeAttribute('style')
  return page.innerHTML
}

/** Keeps what formatted text is made of, whoever wrote it. */
export const cleanMarkup = (html: string) =>
  purifier.sanitize(html, { ALLOWED_TAGS: TAGS, ALLOWED_ATTR: ATTRIBUTES, ALLOW_DATA_ATTR: false, ALLOW_ARIA_ATTR: false })
