import { ACCEPTED_IMAGE_TYPES } from 'qv-core/utilities/fileTypes'

const TARGET_WIDTH = 3000

async function decode(file: File): Promise<HTMLImageElement> {
  const image = new Image()
  image.src = URL.createObjectURL(file)
  try {
    await image.decode()
    return image
  } catch {
    throw new Error('Error reading photo')
  } finally {
    URL.revokeObjectURL(image.src)
  }
}

function createCanvas(width: number, height: number) {
  const canvas = Object.assign(document.createElement('canvas'), { width: Math.floor(width), height: Math.floor(height) })
  const context = canvas.getContext('2d')
  if (!context) throw new Error('Browser does not support 2d context')
  return { canvas, context }
}

function draw(source: HTMLImageElement | HTMLCanvasElement, width: number, height: number): HTMLCanvasElement {
  const { canvas, context } = createCanvas(width, height)
  context.drawImage(source, 0, 0, canvas.width, canvas.height)
  return canvas
}

/** The last, exact step would hold up the page, so a worker does it. */
async function resample(source: HTMLCanvasElement): Promise<HTMLCanvasElement> {
  const scale = TARGET_WIDTH / source.width
  const { canvas, context } = createCanvas(TARGET_WIDTH, source.height * scale)
  const target = context.createImageData(canvas.width, canvas.height)
  const worker = new Worker(new URL('./resample.worker.ts', import.meta.url), { type: 'module' })
  try {
    const data = await new Promise<Uint8ClampedArray<ArrayBuffer>>((resolve, reject) => {
      worker.onmessage = (event) => resolve(event.data)
      worker.onerror = (event) => reject(new Error(event.message))
      worker.postMessage({ source: source.getContext('2d')!.getImageData(0, 0, source.width, source.height), target, scale })
    })
    context.putImageData(new ImageData(data, canvas.width), 0, 0)
    return canvas
  } finally {
    worker.terminate()
  }
}

/** The picture at most 3000 pixels wide; other files, and smaller pictures, as they are. */
export async function downscaleImage(file: File): Promise<File> {
  if (!ACCEPTED_IMAGE_TYPES.includes(file.type)) return file
  const image = await decode(file)
  if (image.naturalWidth < TARGET_WIDTH) return file
  if (file.type === 'image/gif') throw new Error('Oops! This image is too large! Please try again with a smaller file.')

  let canvas = draw(image, image.naturalWidth, image.naturalHeight)
  while (canvas.width >= 2 * TARGET_WIDTH) canvas = draw(canvas, canvas.width / 2, canvas.height / 2)
  if (canvas.width > TARGET_WIDTH) canvas = await resample(canvas)

  const blob = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, file.type, 1))
  if (!blob) throw new Error('Error creating blob from canvas!')
  return new File([blob], file.name, { type: file.type, lastModified: file.lastModified })
}
