// Generates the series of pictures in assets/images. The results are committed; run this again after changing a generator.
import { mkdir, writeFile } from 'node:fs/promises'
import { dirname } from 'node:path'
import chromium from '@sparticuz/chromium'
import { chromium as browserType } from 'playwright-core'
import { brandPictures } from './pictures/brands.mjs'
import { cardBrands } from './pictures/cardBrands.mjs'
import { iconPictures } from './pictures/icons.mjs'
import { landscapes } from './pictures/landscapes.mjs'
import { scenes } from './pictures/scenes.mjs'
import { thumbs } from './pictures/thumbs.mjs'

const folder = new URL('../assets/images/', import.meta.url)

async function write(name, content) {
  const file = new URL(name, folder)
  await mkdir(dirname(file.pathname), { recursive: true })
  await writeFile(file, content)
}

// An .ico file can contain a PNG after a header with a single entry.
function toIco(png, size) {
  const head = Buffer.alloc(22)
  head.writeUInt16LE(1, 2)
  head.writeUInt16LE(1, 4)
  head.writeUInt8(size, 6)
  head.writeUInt8(size, 7)
  head.writeUInt16LE(1, 10)
  head.writeUInt16LE(32, 12)
  head.writeUInt32LE(png.length, 14)
  head.writeUInt32LE(22, 18)
  return Buffer.concat([head, png])
}

const browser = await browserType.launch({ executablePath: await chromium.executablePath() })
const page = await browser.newPage()

async function paint(svg, { width, height }, type) {
  await page.setViewportSize({ width, height })
  await page.setContent(`<style>body{margin:0}svg{display:block;width:100%;height:100vh}</style>${svg}`)
  return page.screenshot(type === 'jpg' ? { type: 'jpeg', quality: 82 } : { omitBackground: true })
}

for (const { name, svg, ...size } of [...landscapes, ...scenes, ...thumbs, ...brandPictures, ...cardBrands, ...iconPictures]) {
  const type = name.split('.').pop()
  if (type === 'svg') await write(name, `${svg}\n`)
  else if (type === 'ico') await write(name, toIco(await paint(svg, size), size.width))
  else await write(name, await paint(svg, size, type))
}
await browser.close()
