export interface Size {
  width: number
  height: number
}

export interface Anchor extends Size {
  left: number
  top: number
}

const MARGIN = 8

/**
 * The position of a popup below its anchor, or above it if there is no room below, and always within the window.
 * `along` shifts it sideways, `away` is its distance from the anchor.
 */
export function positionFloating(anchor: Anchor, layer: Size, view: Size, { along, away }: { along: number; away: number }) {
  const centred = anchor.left + (anchor.width - layer.width) / 2 + along
  const below = anchor.top + anchor.height + away
  const above = anchor.top - away - layer.height
  const fitsBelow = below + layer.height <= view.height - MARGIN
  const within = (position: number, length: number, room: number) => Math.max(MARGIN, Math.min(position, room - length - MARGIN))
  return {
    left: within(centred, layer.width, view.width),
    top: within(fitsBelow || above < MARGIN ? below : above, layer.height, view.height),
  }
}
