// Decodes pictures in a separate process, so that a harmful file can't crash the server. The server sends one job at a time.
import { rename, rm } from 'node:fs/promises'
import sharp from 'sharp'

// Only the decoders of accepted formats are enabled.
sharp.block({ operation: ['VipsForeignLoad'] })
sharp.unblock({ operation: ['Jpeg', 'Png', 'Webp', 'Nsgif', 'Heif', 'Tiff', 'Jp2k', 'Jxl'].map((each) => `VipsForeignLoad${each}`) })
sharp.cache(false)

/** In bytes. A large photo takes half of it. */
const MOST_MEMORY = 1_000_000_000
setInterval(() => process.memoryUsage.rss() > MOST_MEMORY && process.exit(1), 100).unref()

const SHOWN = { jpeg: 'image/jpeg', png: 'image/png', webp: 'image/webp', gif: 'image/gif' }
const CONVERTED = ['heif', 'tiff', 'jp2', 'jxl']
const MOST_PIXELS = 150_000_000
const MOST_AT_ONCE = 50_000_000
/** Enough for a minute of animation. */
const MOST_FRAMES = 1500

const open = (path) => sharp(path, { animated: true, limitInputPixels: MOST_PIXELS, failOn: 'truncated' })

async function write(picture, path) {
  const beside = `${path}.new`
  try {
    await picture.toFile(beside)
    await rename(beside, path)
  } finally {
    await rm(beside, { force: true })
  }
}

const jobs = {
  async clean({ path }) {
    const picture = await open(path)
      .metadata()
      .catch(() => undefined)
    const type = picture && SHOWN[picture.format]
    if (!picture || !(type || CONVERTED.includes(picture.format))) return {}
    const { format, exif, xmp, iptc, width, height, pageHeight = height, pages = 1, isProgressive } = picture
    const most = format === 'jpeg' && !isProgressive ? MOST_PIXELS : MOST_AT_ONCE
    if (width * pageHeight * pages > most) return { refusal: `This picture is too large. The limit is ${most / 1_000_000} million pixels.` }
    if (pages > MOST_FRAMES) return { refusal: `This animation is too long. The limit is ${MOST_FRAMES} frames.` }
    if (type && !exif && !xmp && !iptc) return { type }
    const clean = pages > 1 ? open(path) : open(path).autoOrient()
    await write(clean.keepIccProfile().toFormat(type ? format : 'jpeg', { quality: 90 }), path)
    return { type: type ?? 'image/jpeg' }
  },
  async resize({ path, sized, width, quality }) {
    await write(open(path).resize({ width, withoutEnlargement: true }).webp({ quality }), sized)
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
