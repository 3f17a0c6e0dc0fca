// Decodes pictures in a separate process, so that a harmful file can't crash the server. The server sends one job at a time.
import { readFile, rename, rm, writeFile } from 'node:fs/promises'
import sharp from 'sharp'

// Only the decoders of accepted formats are enabled.
sharp.block({ operation: ['VipsForeignLoad'] })
sharp.unblock({ operation: ['Jpeg', 'Png', 'Webp', 'Nsgif', 'Heif', 'Tiff', 'Jp2k', 'Jxl'].map((each) => `VipsForeignLoad${each}`) })
sharp.cache(false)

/** In bytes. A large photo takes half of it. */
const MAX_MEMORY = 1_000_000_000
setInterval(() => process.memoryUsage.rss() > MAX_MEMORY && process.exit(1), 100).unref()

/** Formats that browsers display. */
const DISPLAYED = { jpeg: 'image/jpeg', png: 'image/png', webp: 'image/webp', gif: 'image/gif' }
/** Formats that are converted to JPEG. */
const CONVERTED = ['heif', 'tiff', 'jp2', 'jxl']
const MAX_PIXELS = 150_000_000
/** For formats that have to be decoded as a whole: all except ordinary JPEGs. */
const MAX_PIXELS_AT_ONCE = 50_000_000
/** Enough for a minute of animation. */
const MAX_FRAMES = 1500

const open = (path) => sharp(path, { animated: true, limitInputPixels: MAX_PIXELS, failOn: 'truncated' })

async function write(picture, path) {
  const temporary = `${path}.new`
  try {
    await picture.toFile(temporary)
    await rename(temporary, path)
  } finally {
    await rm(temporary, { force: true })
  }
}

const PNG_METADATA = ['eXIf', 'tEXt', 'zTXt', 'iTXt']

/**
 * Removes the metadata from a PNG without decoding it. Many programs write the camera's metadata after the pixels, where `metadata()` doesn't
 * find it. What follows the end of the picture is removed as well: some phones leave parts there that were cropped away.
 */
function cleanPng(png) {
  const kept = [png.subarray(0, 8)]
  let name
  for (let start = 8, end; name !== 'IEND' && start + 8 <= png.length; start = end) {
    end = start + 12 + png.readUInt32BE(start)
    name = png.toString('latin1', start + 4, start + 8)
    if (!PNG_METADATA.includes(name)) kept.push(png.subarray(start, end))
  }
  return Buffer.concat(kept)
}

const jobs = {
  async clean({ path }) {
    const picture = await open(path)
      .metadata()
      .catch(() => undefined)
    const type = picture && DISPLAYED[picture.format]
    if (!picture || !(type || CONVERTED.includes(picture.format))) return {}
    const { format, exif, xmp, iptc, width, height, pageHeight = height, pages = 1, isProgressive } = picture
    const maxPixels = format === 'jpeg' && !isProgressive ? MAX_PIXELS : MAX_PIXELS_AT_ONCE
    if (width * pageHeight * pages > maxPixels)
      return { userError: `This picture is too large. The limit is ${maxPixels / 1_000_000} million pixels.` }
    if (pages > MAX_FRAMES) return { userError: `This animation is too long. The limit is ${MAX_FRAMES} frames.` }
    if (type && !exif && !xmp && !iptc) {
      if (format === 'png') await writeFile(path, cleanPng(await readFile(path)))
      return { type }
    }
    const clean = pages > 1 ? open(path) : open(path).autoOrient()
    // With a quality, a PNG would be reduced to 256 colours. Optimizing would make JPEGs 6 % smaller, but a large photo takes six times as long
    // and 300 MB more.
    await write(clean.keepIccProfile().toFormat(type ? format : 'jpeg', { quality: 90, palette: false, optimiseCoding: false }), path)
    return { type: type ?? 'image/jpeg' }
  },
  async resize({ path, resizedPath, width, quality }) {
    await write(open(path).resize({ width, withoutEnlargement: true }).webp({ quality }), resizedPath)
    return {}
  },
}

process.on('disconnect', () => process.exit())
process.on('message', async ({ kind, ...job }) => {
  try {
    process.send(await jobs[kind](job))
  } catch (error) {
    process.send({ error: String(error) })
  }
})
