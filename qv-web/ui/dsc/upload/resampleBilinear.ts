export interface Pixels {
  data: Uint8ClampedArray
  width: number
  height: number
}

/** Draws the source into the target, each target pixel mixed from the four source pixels around its place. */
export function resampleBilinear(source: Pixels, target: Pixels, scale: number) {
  for (let y = 0; y < target.height; y++) {
    const sourceY = y / scale
    const top = Math.floor(sourceY)
    const bottom = Math.min(Math.ceil(sourceY), source.height - 1)
    const fractionY = sourceY - top
    for (let x = 0; x < target.width; x++) {
      const sourceX = x / scale
      const left = Math.floor(sourceX)
      const right = Math.min(Math.ceil(sourceX), source.width - 1)
      const fractionX = sourceX - left
      const upperLeft = (top * source.width + left) * 4
      const upperRight = (top * source.width + right) * 4
      const lowerLeft = (bottom * source.width + left) * 4
      const lowerRight = (bottom * source.width + right) * 4
      const at = (y * target.width + x) * 4
      for (let channel = 0; channel < 4; channel++) {
        target.data[at + channel] =
          source.data[upperLeft + channel] * (1 - fractionX) * (1 - fractionY) +
          source.data[upperRight + channel] * fractionX * (1 - fractionY) +
          source.data[lowerLeft + channel] * (1 - fractionX) * fractionY +
          source.data[lowerRight + channel] * fractionX * fractionY
      }
    }
  }
}
