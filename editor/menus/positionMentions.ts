import type { EditorView } from 'prosemirror-view'

const PHONE_WIDTH = 479
const MARGIN = 8

/** Places the menu above the current line, where a phone's keyboard can't cover it, or below if there isn't enough space. */
export function positionMentions(menu: HTMLElement, view: EditorView, noMobileMention = false) {
  const line = view.coordsAtPos(view.state.selection.from)
  const isFullWidth = innerWidth < PHONE_WIDTH && !noMobileMention
  const top = line.top - menu.offsetHeight - MARGIN
  menu.style.width = isFullWidth ? `${innerWidth - 2 * MARGIN}px` : ''
  menu.style.left = `${isFullWidth ? MARGIN : Math.max(MARGIN, Math.min(line.left, innerWidth - menu.offsetWidth - MARGIN))}px`
  menu.style.top = `${top > (visualViewport?.offsetTop ?? 0) ? top : line.bottom + MARGIN}px`
}
