// Draws the pictures of a town of one's own from its name, icon and colours.
import { mkdir, writeFile } from 'node:fs/promises'
import { resolve } from 'node:path'
import sharp from 'sharp'
import { root } from './install.mjs'
import { coffee, emptyBox, gradient, reading, sharedPicture, svg } from './pictures/brands.mjs'
import { hasLetters, wordShape } from './pictures/wordShapes.mjs'

const ICON = 192

/** The name in our letters, or in the reader's own where ours don't have them. */
function word(text, { x, y, size, colour }) {
  if (hasLetters(text)) {
    const { width, d } = wordShape(text, { x, y, size })
    return { width: x + width, shape: `<path d="${d}" fill="${colour}"/>` }
  }
  const width = [...text].length * size * 0.65
  const safe = text.replace(/[&<>]/g, (sign) => `&#${sign.charCodeAt(0)};`)
  const style = `font-family="system-ui, sans-serif" font-weight="600" font-size="${size}" textLength="${width}"`
  return { width: x + width, shape: `<text x="${x}" y="${y}" fill="${colour}" ${style}>${safe}</text>` }
}

/** For who has no icon: the first letter of the name. */
function letterTile(name, colours) {
  const letter = [...name.toUpperCase()][0]
  const { width, shape } = word(letter, { x: 0, y: 34, size: 30, colour: '#fff' })
  const tile = `${gradient(colours)}<rect width="48" height="48" rx="12" fill="url(#brand)"/>`
  return svg(48, 48, `${tile}<g transform="translate(${24 - width / 2})">${shape}</g>`)
}

const WHITE = '#fff'

/** How well an icon can be seen on a colour. */
async function contrastOn(background, icon) {
  const drawn = await sharp(icon).flatten({ background }).greyscale().png().toBuffer()
  return (await sharp(drawn).stats()).channels[0].stdev
}

/** The icon for beside the name, and whether it belongs on white or on the town's colour. One that fills its square brings its own ground. */
async function besideName(icon, colour) {
  const [onWhite, onColour] = await Promise.all([WHITE, colour].map((ground) => contrastOn(ground, icon)))
  if (onWhite !== onColour) return { icon, ground: onWhite > onColour ? WHITE : colour }
  const corners = Buffer.from(svg(ICON, ICON, `<rect width="${ICON}" height="${ICON}" rx="${ICON / 4}"/>`))
  const rounded = sharp(icon)
    .ensureAlpha()
    .composite([{ input: corners, blend: 'dest-in' }])
  return { icon: await rounded.png().toBuffer() }
}

/** White words stand on the town's colours, all others on white. Where the icon would be lost there, it stands on a tile. */
function logo(name, { icon, ground }, colour) {
  const { width, shape } = word(name, { x: 32, y: 19.2, size: 20, colour })
  const isLost = ground !== undefined && (ground === WHITE) === (colour === WHITE)
  const tile = isLost ? `<rect width="24" height="24" rx="6" fill="${ground}"/>` : ''
  const inset = isLost ? 3 : 0
  const place = `x="${inset}" y="${inset}" width="${24 - 2 * inset}" height="${24 - 2 * inset}"`
  return { width, content: `${tile}<image href="data:image/png;base64,${icon.toString('base64')}" ${place}/>${shape}` }
}

export async function drawInstancePictures({ siteName: name, theme }, icon) {
  const colours = [theme.primaryColor, theme.secondaryColor]
  const folder = `${root}assets/images/town/`
  const mark = await sharp(icon ? resolve(root, icon) : Buffer.from(letterTile(name, colours)), { density: 300 })
    .resize(ICON, ICON, { fit: 'contain', background: '#0000' })
    .png()
    .toBuffer()
  const beside = await besideName(mark, colours[0])
  const logos = { logo: colours[0], 'logo-white': WHITE, 'logo-black': '#1b2430' }
  await mkdir(folder, { recursive: true })
  await writeFile(`${folder}icon.png`, mark)
  await writeFile(
    `${folder}share.png`,
    await sharp(Buffer.from(sharedPicture(colours, logo(name, beside, WHITE))))
      .png()
      .toBuffer(),
  )
  for (const [file, draw] of Object.entries({ empty: emptyBox, coffee, document: reading }))
    await writeFile(`${folder}${file}.svg`, draw(colours[0]))
  for (const [file, colour] of Object.entries(logos)) {
    const { width, content } = logo(name, beside, colour)
    await writeFile(`${folder}${file}.svg`, svg(Math.ceil(width), 24, content))
  }
}
