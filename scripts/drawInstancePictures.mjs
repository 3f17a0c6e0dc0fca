// Generates the pictures of a self-hosted community from its name, icon and colours.
import { mkdir, writeFile } from 'node:fs/promises'
import { resolve } from 'node:path'
import sharp from 'sharp'
import { root } from './install.mjs'
import { coffee, emptyBox, gradient, reading, sharedPicture, svg } from './pictures/brands.mjs'
import { hasLetters, wordShape } from './pictures/wordShapes.mjs'

const ICON = 192

/** Draws a text with our font, or with a system font if ours lacks some of its letters. */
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

/** The default icon: the first letter of the name. */
function letterTile(name, colours) {
  const letter = [...name.toUpperCase()][0]
  const { width, shape } = word(letter, { x: 0, y: 34, size: 30, colour: '#fff' })
  const tile = `${gradient(colours)}<rect width="48" height="48" rx="12" fill="url(#brand)"/>`
  return svg(48, 48, `${tile}<g transform="translate(${24 - width / 2})">${shape}</g>`)
}

const WHITE = '#fff'

/** A measure of how visible an icon is on a background colour. */
async function contrastOn(background, icon) {
  const drawn = await sharp(icon).flatten({ background }).greyscale().png().toBuffer()
  return (await sharp(drawn).stats()).channels[0].stdev
}

/**
 * The icon for use next to the name, and the background on which it is easier to see: white or the community's colour. An icon that is
 * equally visible on both has no transparent parts, so it gets rounded corners instead of a background.
 */
async function besideName(icon, colour) {
  const [onWhite, onColour] = await Promise.all([WHITE, colour].map((ground) => contrastOn(ground, icon)))
  if (onWhite !== onColour) return { icon, ground: onWhite > onColour ? WHITE : colour }
  const corners = Buffer.from(svg(ICON, ICON, `<rect width="${ICON}" height="${ICON}" rx="${ICON / 4}"/>`))
  const rounded = sharp(icon)
    .ensureAlpha()
    .composite([{ input: corners, blend: 'dest-in' }])
  return { icon: await rounded.png().toBuffer() }
}

/**
 * The icon and name, in white for coloured backgrounds and in colour for white ones. If the icon would be hard to see there, it gets a tile
 * as background.
 */
function logo(name, { icon, ground }, colour) {
  const { width, shape } = word(name, { x: 32, y: 19.2, size: 20, colour })
  const isHardToSee = ground !== undefined && (ground === WHITE) === (colour === WHITE)
  const tile = isHardToSee ? `<rect width="24" height="24" rx="6" fill="${ground}"/>` : ''
  const inset = isHardToSee ? 3 : 0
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
