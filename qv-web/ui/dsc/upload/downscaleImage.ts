import { ACCEPTED_IMAGE_TYPES } from 'qv-core/utilities/fileTypes'

const TARGET_WIDTH = 3000

async function decode(file: File): Promise<ImageBitmap> {
  try {
    return await createImageBitmap(file)
  } catch {
    throw new Error('Error reading photo')
  }
}

/** Limits pictures to a width of 3000 px. Large GIFs are rejected, as they would lose their animation. Other files stay as they are. */
export async function downscaleImage(file: File): Promise<File> {
  if (!ACCEPTED_IMAGE_TYPES.includes(file.type)) return file
  const picture = await decode(file)
  if (picture.width < TARGET_WIDTH) return file
  if (file.type === 'image/gif') throw new Error('Oops! This image is too large! Please try again with a smaller file.')

  const scaled = await createImageBitmap(picture, { resizeWidth: TARGET_WIDTH, resizeQuality: 'high' })
  const canvas = Object.assign(document.createElement('canvas'), { width: scaled.width, height: scaled.height })
  canvas.getContext('2d')!.drawImage(scaled, 0, 0)
  const blob = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, file.type, 1))
  if (!blob) throw new Error('Error creating blob from canvas!')
  return new File([blob], file.name, { type: blob.type, lastModified: file.lastModified })
}
