import createPurifier from 'dompurify'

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

// Other classes could imitate the page around the text, or cover it.
const CLASS =
  /^(?:hljs(?:-[\w-]+)?|\w+_|language-[\w-]+|mention-link|no-pointer-event|qv-markdown-join-group|join-group-(?:thumb|text|title)|template-placeholder|checkbox_list|checked|markdown-box|notice-block|icon|info|tip|warning|scrollable(?:-wrapper)?)$/
const STYLES: Record<string, RegExp> = {
  SPAN: /^background-image: ?url\(["']?(?:https?:\/)?\/[^"'()\s\\]*["']?\);?$/,
  TH: /^text-align: ?(?:left|center|right);?$/,
  TD: /^text-align: ?(?:left|center|right);?$/,
}

const sanitizer = createPurifier(window)
sanitizer.addHook('uponSanitizeAttribute', (node, attribute) => {
  const { attrName, attrValue } = attribute
  if (attrName === 'style') attribute.keepAttr = STYLES[node.tagName]?.test(attrValue) ?? false
  if (attrName !== 'class') return
  attribute.attrValue = attrValue
    .split(/\s+/)
    .filter((name) => CLASS.test(name))
    .join(' ')
  attribute.keepAttr = attribute.attrValue !== ''
})

/** Removes everything but harmless formatting. */
export const sanitizeHtml = (html: string) =>
  sanitizer.sanitize(html, { ALLOWED_TAGS: TAGS, ALLOWED_ATTR: ATTRIBUTES, ALLOW_DATA_ATTR: false, ALLOW_ARIA_ATTR: false })
