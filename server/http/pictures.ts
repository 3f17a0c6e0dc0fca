import { access, rename, writeFile } from 'node:fs/promises'
import sharp from 'sharp'
import { newId } from '../store/collection'

/** Whoever asks gets the next one, so that few are kept of each picture. */
const WIDTHS = [100, 200, 400, 600, 900, 1200, 1800, 2400]
const COARSE = 10
const GOOD = 80

/** Others are drawings, or move. */
const CHANGEABLE = /^image\/(jpeg|png|webp|avif)$/

const isThere = (path: string) =>
  access(path).then(
    () => true,
    () => false,
  )

/** The picture at the path in about the width and quality that an address wishes; made once, and kept beside it. */
export async function pictureFor(path: string, mimetype: string, wish: URLSearchParams): Promise<string | undefined> {
  const wanted = Number(wish.get('width'))
  if (!(wanted > 0) || !CHANGEABLE.test(mimetype)) return undefined
  const width = WIDTHS.find((each) => each >= wanted) ?? WIDTHS.at(-1)!
  const quality = Number(wish.get('quality') ?? GOOD) <= COARSE ? COARSE : GOOD
  const smaller = `${path}-${width}-${quality}.webp`
  if (await isThere(smaller)) return smaller
  try {
    // Turned as the camera was held.
    const content = await sharp(path).rotate().resize({ width, withoutEnlargement: true }).webp({ quality }).toBuffer()
    const draft = `${smaller}.${newId()}`
    await writeFile(draft, content)
    await rename(draft, smaller)
    return smaller
  } catch {
    // It is shown as it is, or not at all.
    return undefined
  }
}
