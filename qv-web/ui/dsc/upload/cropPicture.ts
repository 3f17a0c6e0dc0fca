/** The selected part of a picture: its zoom, its centre, and the number of clockwise quarter turns. */
export interface Crop {
  zoom: number
  /** The centre, as fractions of the rotated picture. */
  x: number
  y: number
  quarterTurns: number
}

export const WHOLE_PICTURE: Crop = { zoom: 1, x: 0.5, y: 0.5, quarterTurns: 0 }

interface Size {
  width: number
  height: number
}

const rotatedSize = ({ width, height }: Size, { quarterTurns }: Crop): Size =>
  quarterTurns % 2 ? { width: height, height: width } : { width, height }

/** The selected part of the rotated picture, in its pixels. */
export function cropRegion(picture: Size, crop: Crop, aspectRatio: number) {
  const rotated = rotatedSize(picture, crop)
  const width = Math.min(rotated.width, rotated.height * aspectRatio) / crop.zoom
  const height = width / aspectRatio
  const within = (centre: number, length: number, room: number) => Math.min(Math.max(centre - length / 2, 0), room - length)
  return {
    left: within(crop.x * rotated.width, width, rotated.width),
    top: within(crop.y * rotated.height, height, rotated.height),
    width,
    height,
  }
}

/** The crop after the picture was dragged by a fraction of the frame's size. The picture always fills the frame. */
export function dragCrop(picture: Size, crop: Crop, aspectRatio: number, dragged: { x: number; y: number }): Crop {
  const rotated = rotatedSize(picture, crop)
  const region = cropRegion(picture, crop, aspectRatio)
  const moved = {
    ...crop,
    x: (region.left + region.width * (0.5 - dragged.x)) / rotated.width,
    y: (region.top + region.height * (0.5 - dragged.y)) / rotated.height,
  }
  const limited = cropRegion(picture, moved, aspectRatio)
  return { ...moved, x: (limited.left + limited.width / 2) / rotated.width, y: (limited.top + limited.height / 2) / rotated.height }
}

export function drawCrop(canvas: HTMLCanvasElement, image: HTMLImageElement, crop: Crop, width: number, aspectRatio: number) {
  const picture = { width: image.naturalWidth, height: image.naturalHeight }
  const rotated = rotatedSize(picture, crop)
  const region = cropRegion(picture, crop, aspectRatio)
  canvas.width = Math.round(width)
  canvas.height = Math.round(width / aspectRatio)
  const context = canvas.getContext('2d')!
  const scale = canvas.width / region.width
  context.scale(scale, scale)
  context.translate(rotated.width / 2 - region.left, rotated.height / 2 - region.top)
  context.rotate((crop.quarterTurns * Math.PI) / 2)
  context.drawImage(image, -picture.width / 2, -picture.height / 2)
}
