import { expect, it } from 'vitest'
import { positionFloating } from './positionFloating'

const view = { width: 1000, height: 600 }
const layer = { width: 200, height: 300 }

it.each([
  [
    'below its button, centred and with an offset',
    { left: 400, top: 100, width: 40, height: 40 },
    { along: 49, away: -18 },
    { left: 369, top: 122 },
  ],
  ['away from the right edge', { left: 960, top: 100, width: 40, height: 40 }, { along: 0, away: 4 }, { left: 792, top: 144 }],
  ['away from the left edge', { left: 0, top: 100, width: 40, height: 40 }, { along: 0, away: 4 }, { left: 8, top: 144 }],
  ['above when there is no room below', { left: 400, top: 500, width: 40, height: 40 }, { along: 0, away: 4 }, { left: 320, top: 196 }],
  [
    'inside the window when there is no room above or below',
    { left: 400, top: 280, width: 40, height: 40 },
    { along: 0, away: 4 },
    { left: 320, top: 292 },
  ],
])('places a popup %s', (_, anchor, offset, expected) => {
  expect(positionFloating(anchor, layer, view, offset)).toEqual(expected)
})
