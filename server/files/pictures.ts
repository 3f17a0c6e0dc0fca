import { access, rename, rm } from 'node:fs/promises'
import sharp, { type FormatEnum, type Sharp } from 'sharp'
import { demand } from '../refusal'
import { Turns } from '../turns'

// Node's threads also read files and check passwords: pictures take half of them.
const turns = new Turns(2)

/** What browsers show. Other pictures become a JPEG. */
const SHOWN: Partial<Record<keyof FormatEnum, string>> = {
  jpeg: 'image/jpeg',
  png: 'image/png',
  webp: 'image/webp',
  gif: 'image/gif',
}
const CONVERTED: (keyof FormatEnum)[] = ['heif', 'tiff', 'jp2', 'jxl']

const MOST_PIXELS = 150_000_000
/** Cameras write their largest pictures line by line; others have to be in memory as a whole before anything can be seen. */
const MOST_AT_ONCE = 50_000_000

const open = (path: string) => sharp(path, { animated: true, limitInputPixels: MOST_PIXELS, failOn: 'truncated' })

/** Whatever a program does with a picture is complete or not there. */
async function write(picture: Sharp, path: string) {
  const beside = `${path}.new`
  try {
    await picture.toFile(beside)
    await rename(beside, path)
  } finally {
    await rm(beside, { force: true })
  }
}

/**
 * Takes out of a picture what the camera wrote into it, such as the place, and turns it as the camera was held. Gives
 * its type, or nothing for a file that is no picture; a picture that can't be read is an error.
 */
export async function cleanPicture(path: string): Promise<string | undefined> {
  const picture = await open(path)
    .metadata()
    .catch(() => undefined)
  const type = picture && SHOWN[picture.format]
  if (!picture || !(type || CONVERTED.includes(picture.format))) return undefined
  const { format, exif, xmp, iptc, width, height, pageHeight = height, pages = 1, isProgressive } = picture
  const most = format === 'jpeg' && !isProgressive ? MOST_PIXELS : MOST_AT_ONCE
  demand(width * pageHeight * pages <= most, `This picture is too large. It may have ${most / 1_000_000} million pixels.`)
  if (type && !exif && !xmp && !iptc) return type
  const clean = pages > 1 ? open(path) : open(path).autoOrient()
  await turns.run(() => write(clean.keepIccProfile().toFormat(type ? format : 'jpeg', { quality: 90 }), path))
  return type ?? 'image/jpeg'
}

/** Whoever asks gets the next one, so that few are kept of each picture. */
const WIDTHS = [100, 200, 400, 600, 900, 1200, 1800, 2400]
const QUALITIES = { coarse: 10, good: 80 }
const beingMade = new Map<string, Promise<void>>()

/** Where a picture lies that is about as wide and as good as asked for; made once. */
export async function sizedPicture(path: string, wanted: { width: number; quality: number }): Promise<string> {
  const width = WIDTHS.find((each) => each >= wanted.width)
  if (!width) return path
  const quality = wanted.quality <= QUALITIES.coarse ? QUALITIES.coarse : QUALITIES.good
  const sized = `${path}-${width}-${quality}`
  const isThere = await access(sized).then(
    () => true,
    () => false,
  )
  if (isThere) return sized
  const making =
    beingMade.get(sized) ?? turns.run(() => write(open(path).resize({ width, withoutEnlargement: true }).webp({ quality }), sized))
  beingMade.set(sized, making)
  await making.finally(() => beingMade.delete(sized))
  return sized
}

export const removeSizes = (path: string) =>
  Promise.all(WIDTHS.flatMap((width) => Object.values(QUALITIES).map((quality) => rm(`${path}-${width}-${quality}`, { force: true }))))
