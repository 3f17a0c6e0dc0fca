import { expect, it } from 'vitest'
import { resampleBilinear } from './resampleBilinear'

const grey = (...values: number[]) => Uint8ClampedArray.from(values.flatMap((value) => [value, value, value, 255]))

it('mixes each pixel from the four around its place', () => {
  const source = { data: grey(0, 90, 180, 30, 120, 210, 60, 150, 240), width: 3, height: 3 }
  const target = { data: new Uint8ClampedArray(16), width: 2, height: 2 }
  resampleBilinear(source, target, 2 / 3)
  expect(target.data).toEqual(grey(0, 135, 45, 180))
})
