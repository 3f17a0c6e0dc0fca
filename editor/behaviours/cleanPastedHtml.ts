function rename(element: Element, tag: string): Element {
  const renamed = element.ownerDocument.createElement(tag)
  for (const { name, value } of element.attributes) renamed.setAttribute(name, value)
  renamed.append(...element.childNodes)
  element.replaceWith(renamed)
  return renamed
}

const HIDDEN = '[hidden], [style*="display:none"], [style*="display: none"], [style*="mso-hide:all"], o\\:p, .EOP, [role="checkbox"] > img'

/**
 * Removes hidden elements, such as preview texts and tracking pixels in emails, and pictures of checkboxes, because the editor draws its
 * own.
 */
function removeHidden(document: Document) {
  for (const element of document.querySelectorAll(HIDDEN)) element.remove()
  for (const image of document.querySelectorAll('img')) {
    const sides = [image.getAttribute('width') ?? image.style.width, image.getAttribute('height') ?? image.style.height]
    if (sides.some((side) => side && Number.parseFloat(side) <= 2)) image.remove()
  }
}

/** Chat programs and social networks show emoji as pictures. */
function convertEmoji(document: Document) {
  for (const image of document.querySelectorAll('img'))
    if (/^(?!\d+$)[\p{Emoji}\p{Emoji_Component}]+$/u.test(image.alt)) image.replaceWith(image.alt)
}

/**
 * Turns code that was copied from a code editor, which renders each line as an element, into a code block. A single line becomes plain
 * text.
 */
function convertCode({ body }: Document) {
  for (const end of body.querySelectorAll('pre br')) end.replaceWith('\n')
  for (const element of body.querySelectorAll<HTMLElement>('pre, div[style*="white-space: pre;"]')) {
    const isRendered = element.localName === 'div'
    const text = isRendered ? Array.from(element.children, (line) => line.textContent).join('\n') : element.textContent!
    const isSnippet = element.style.fontFamily && body.children.length === 1 && !text.trimEnd().includes('\n')
    if (isSnippet) element.replaceWith(text.trim())
    else if (isRendered) rename(element, 'pre').textContent = text
  }
}

/** Slack separates paragraphs with an empty element. */
function convertParagraphBreaks(document: Document) {
  for (const gap of document.querySelectorAll('[data-stringify-type="paragraph-break"]'))
    gap.replaceWith(document.createElement('br'), document.createElement('br'))
}

const SEPARATED = '[style*="display: block"], [style*="display: flex"] > *, [style*="display: grid"] > *'

/** Keeps words and numbers apart that only the layout of a web page separates. */
function separateWords(document: Document) {
  for (const element of document.querySelectorAll(SEPARATED)) {
    if (element.closest('pre')) continue
    element.before(' ')
    element.after(' ')
  }
}

/** The list and the nesting level of a Word paragraph that is a list item. */
function wordListLevel(paragraph: Element) {
  const [, list, level] = /mso-list:\s*(l\d+)[^;]*level(\d)/.exec(paragraph.getAttribute('style')!) ?? []
  return { list, level: Number(level) }
}

/** Word exports lists as paragraphs that start with a bullet or number. */
function convertWordLists(document: Document) {
  const openLists: { list: string; level: number; element: Element }[] = []
  let previous: Element | null = null
  for (const paragraph of document.querySelectorAll('p[style*="mso-list"]')) {
    const { list, level } = wordListLevel(paragraph)
    if (!level) continue
    const marker = [...paragraph.querySelectorAll('[style*="mso-list"]')].find((element) => /ignore/i.test(element.getAttribute('style')!))
    const number = /^\s*\(?(\d+|[a-z]+)[.)]/i.exec(marker?.textContent ?? '')?.[1]
    marker?.remove()
    if (previous !== paragraph.previousElementSibling) openLists.length = 0
    while (openLists.length && (openLists.at(-1)!.level > level || (openLists.at(-1)!.level === level && openLists.at(-1)!.list !== list)))
      openLists.pop()
    if (openLists.at(-1)?.level !== level) {
      const element = document.createElement(number ? 'ol' : 'ul')
      if (Number(number) > 1) element.setAttribute('start', number!)
      const parent = openLists.at(-1)?.element.lastElementChild
      if (parent) parent.append(element)
      else paragraph.before(element)
      openLists.push({ list, level, element })
    }
    const item = document.createElement('li')
    openLists.at(-1)!.element.append(item)
    item.append(paragraph)
    previous = openLists[0].element
  }
}

/** Word for the web exports each list item as a separate list. */
function joinLists(document: Document) {
  for (const wrapper of document.querySelectorAll('.ListContainerWrapper + .ListContainerWrapper')) {
    const [before, list] = [wrapper.previousElementSibling!.lastElementChild, wrapper.firstElementChild]
    if (!list || before?.localName !== list.localName) continue
    before.append(...list.children)
    wrapper.remove()
  }
}

/** Unwraps layout tables, as used in emails, and tables with a single cell. In all other tables, the first row becomes the header. */
function convertTables(document: Document) {
  for (const table of document.querySelectorAll('table')) {
    const rows = Array.from(table.rows, ({ cells }) => [...cells])
    const cells = rows.flat()
    const isColumn = rows.every(({ length }) => length === 1) && table.querySelector('p, div, img')
    const isLayout = isColumn || table.getAttribute('role') === 'presentation' || table.querySelector('table')
    if (cells.length === 1) table.replaceWith(...cells[0].childNodes)
    else if (isLayout) table.replaceWith(...cells.map((cell) => rename(cell, 'div')))
    else {
      for (const cell of cells) {
        const tag = rows[0].includes(cell) ? 'th' : 'td'
        if (cell.localName !== tag) rename(cell, tag)
      }
    }
  }
}

/** Links within the source document, such as footnotes, don't work here. Neither do links to files on the author's computer. */
function removeInternalLinks(document: Document) {
  for (const link of document.querySelectorAll('a[href^="#"], a[href^="file:"]')) link.replaceWith(...link.childNodes)
}

const SUPERSCRIPT = 'sup, [style*="vertical-align:super"], [style*="vertical-align: super"]'
const SUBSCRIPT = 'sub, [style*="vertical-align:sub"], [style*="vertical-align: sub"]'
const CHARACTERS = '0123456789+-−'

/** Keeps the meaning of numbers: "10³" must not become "103". */
function convertSuperscripts(document: Document) {
  for (const [selector, characters] of [
    [SUPERSCRIPT, '⁰¹²³⁴⁵⁶⁷⁸⁹⁺⁻⁻'],
    [SUBSCRIPT, '₀₁₂₃₄₅₆₇₈₉₊₋₋'],
  ])
    for (const element of document.querySelectorAll(selector)) {
      const text = element.textContent!.trim()
      if (/^[\d+−-]+$/.test(text)) element.textContent = text.replace(/./g, (character) => characters[CHARACTERS.indexOf(character)])
    }
}

/** Cleans up HTML from other programs, so that the editor can read its structure. */
export function cleanPastedHtml(html: string): string {
  // HTML copied from this editor is clean already.
  if (html.includes('data-pm-slice')) return html
  const document = new DOMParser().parseFromString(html, 'text/html')
  for (const clean of [
    convertEmoji,
    removeHidden,
    convertCode,
    convertParagraphBreaks,
    separateWords,
    convertWordLists,
    joinLists,
    convertTables,
    removeInternalLinks,
    convertSuperscripts,
  ])
    clean(document)
  return document.body.innerHTML
}
