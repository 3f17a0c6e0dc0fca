import type { EditorView } from 'prosemirror-view'
import { keepPositioned } from 'qv-web/ui/dsc/menu/keepPositioned'
import { positionFloating } from 'qv-web/ui/dsc/menu/positionFloating'
import { type RefObject, useLayoutEffect } from 'react'

/** Shows a popover next to a range of the text. */
export function useTextAnchor(layer: RefObject<HTMLElement | null>, view: EditorView, { from, to }: { from: number; to: number }) {
  useLayoutEffect(() => {
    layer.current?.showPopover?.()
  }, [layer])

  useLayoutEffect(() => {
    function updatePosition() {
      const element = layer.current
      const { size } = view.state.doc.content
      if (!element || view.isDestroyed || to > size) return
      const start = view.coordsAtPos(from, 1)
      const end = view.coordsAtPos(to, -1)
      const anchor = { left: start.left, top: start.top, width: 0, height: end.bottom - start.top }
      const layerSize = { width: element.offsetWidth, height: element.offsetHeight }
      const viewport = { width: innerWidth, height: visualViewport?.height ?? innerHeight }
      const { left, top } = positionFloating(anchor, layerSize, viewport, { along: layerSize.width / 2, away: 6 })
      element.style.left = `${left}px`
      element.style.top = `${top}px`
    }
    return keepPositioned(updatePosition)
  }, [layer, view, from, to])
}
