import { expect, it } from 'vitest'
import { cropRegion, dragCrop, WHOLE_PICTURE } from './cropPicture'

const picture = { width: 800, height: 600 }

it.each([
  ['its middle', {}, { left: 100, top: 0, width: 600, height: 600 }],
  ['its middle after a rotation', { quarterTurns: 1 }, { left: 0, top: 100, width: 600, height: 600 }],
  ['a corner when zoomed in', { zoom: 2, x: 1, y: 1 }, { left: 500, top: 300, width: 300, height: 300 }],
])('a picture is cropped to %s', (_, change, region) => {
  expect(cropRegion(picture, { ...WHOLE_PICTURE, ...change }, 1)).toEqual(region)
})

it('the crop follows the pointer and stops at the edge of the picture', () => {
  const moved = dragCrop(picture, WHOLE_PICTURE, 1, { x: -0.125, y: 0.5 })
  expect(cropRegion(picture, moved, 1)).toMatchObject({ left: 175, top: 0 })
  expect(dragCrop(picture, moved, 1, { x: -9, y: 0 }).x).toBe(0.625)
})
