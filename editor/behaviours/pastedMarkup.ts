/** The level of a paragraph that Word means as an item of a list, or 0. */
const listLevel = (element: Element | null) => Number(/mso-list:[^;]*level(\d)/.exec(element?.getAttribute('style') ?? '')?.[1] ?? 0)

/** Word writes lists as paragraphs with a painted bullet or number in front. */
function readWordLists(document: Document) {
  const open: { level: number; list: Element }[] = []
  let previous: Element | null = null
  for (const paragraph of document.querySelectorAll('p[style*="mso-list"]')) {
    const level = listLevel(paragraph)
    if (!level) continue
    const marker = [...paragraph.querySelectorAll('[style*="mso-list"]')].find((element) => /ignore/i.test(element.getAttribute('style')!))
    const isOrdered = /^\s*[\da-z]+[.)]/i.test(marker?.textContent ?? '')
    marker?.remove()
    if (previous !== paragraph.previousElementSibling) open.length = 0
    while (open.length && open.at(-1)!.level > level) open.pop()
    if (open.at(-1)?.level !== level) {
      const list = document.createElement(isOrdered ? 'ol' : 'ul')
      const parent = open.at(-1)?.list.lastElementChild
      if (parent) parent.append(list)
      else paragraph.before(list)
      open.push({ level, list })
    }
    const item = document.createElement('li')
    open.at(-1)!.list.append(item)
    item.append(paragraph)
    previous = open[0].list
  }
}

/** Stored tables have one row of headers, the first. */
function readTables(document: Document) {
  for (const cell of document.querySelectorAll('td, th')) {
    const row = cell.parentElement!
    const tag = row.closest('table')?.querySelector('tr') === row ? 'th' : 'td'
    if (cell.localName === tag) continue
    const other = document.createElement(tag)
    for (const { name, value } of cell.attributes) other.setAttribute(name, value)
    other.append(...cell.childNodes)
    cell.replaceWith(other)
  }
}

/** Turns what other programs put on the clipboard into markup that says what they mean. */
export function tidyPastedMarkup(html: string): string {
  if (!/mso-list|<td|<th/i.test(html)) return html
  const document = new DOMParser().parseFromString(html, 'text/html')
  readWordLists(document)
  readTables(document)
  return document.body.innerHTML
}
