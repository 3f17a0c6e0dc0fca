import { landscape } from './landscapes.mjs'
import { wordShape } from './wordShapes.mjs'

// Line drawings on a 24 × 24 grid. The second shape is drawn lighter.
const BRANDS = {
  quorvane: {
    title: 'Quorvane',
    colours: ['#0094f6', '#7a0cff'],
    cover: 1,
    mark: [
      'M12 20.6 4 13a1.6 1.6 0 0 1 0-2.2L10.9 4a1.6 1.6 0 0 1 2.2 0L20 10.9a1.6 1.6 0 0 1 0 2.2',
      'M12 20.6a1.6 1.6 0 0 0 1.1-.5L20 13.1',
    ],
  },
  verdance: {
    title: 'Verdance',
    colours: ['#00af90', '#0070bf'],
    // Dark enough for white text.
    menu: ['#007a65', '#0069b3'],
    cover: 8,
    mark: ['M5 19C4 9 9 4.5 20 4c.5 11-4 16-13 14', 'M4 21c2-6 5-9 9-11'],
  },
  'lumen-commons': {
    title: 'Lumen Commons',
    favicon: 'lmc',
    colours: ['#f2a01c', '#e0553d'],
    cover: 4,
    mark: [
      'M12 16.5a4.5 4.5 0 1 0 0-9 4.5 4.5 0 0 0 0 9z',
      'M12 2.8v1.4M12 19.8v1.4M2.8 12h1.4M19.8 12h1.4M5.5 5.5l1 1M17.5 17.5l1 1M5.5 18.5l1-1M17.5 6.5l1-1',
    ],
  },
  halvard: { title: 'Halvard', colours: ['#31507f', '#7a94bd'], cover: 5, mark: ['M5 20V5M19 20V5', 'M5 14c4-5 10-5 14 0'] },
  tollgate: {
    title: 'Tollgate',
    colours: ['#c4493d', '#7d3f6b'],
    cover: 6,
    mark: ['M4 20V11a8 8 0 0 1 16 0v9', 'M9.5 20v-8a2.5 2.5 0 0 1 5 0v8'],
  },
}

export const svg = (width, height, content) => `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${width} ${height}">${content}</svg>`

export const gradient = ([from, to]) =>
  `<linearGradient id="brand" x2="1" y2="1"><stop stop-color="${from}"/><stop offset="1" stop-color="${to}"/></linearGradient>`

const drawMark = ([strong, light], colour) =>
  `<g fill="none" stroke="${colour}" stroke-width="2.6" stroke-linecap="round" stroke-linejoin="round"><path d="${light}" opacity=".55"/><path d="${strong}"/></g>`

function logo({ title, mark }, markColour, textColour) {
  const { width, d } = wordShape(title, { x: 32, y: 19.2, size: 20 })
  return { width: Math.ceil(32 + width), content: `${drawMark(mark, markColour)}<path d="${d}" fill="${textColour}"/>` }
}

const logoFile = ({ width, content }) => svg(width, 24, content)

const tile = ({ colours, mark }, corner) =>
  svg(
    48,
    48,
    `${gradient(colours)}<rect width="48" height="48" rx="${corner}" fill="url(#brand)"/><g transform="translate(12 12)">${drawMark(mark, '#fff')}</g>`,
  )

const menuBackground = ({ colours, menu = colours }) =>
  svg(
    400,
    800,
    `${gradient(menu)}<rect width="400" height="800" fill="url(#brand)"/><g fill="#fff" opacity=".08"><circle cx="340" cy="120" r="180"/><circle cx="40" cy="420" r="220"/><circle cx="360" cy="760" r="200"/></g>`,
  )

// Small illustrations for empty lists, errors and reading.
const soft = (colour) => `fill="${colour}" opacity=".14"`
export const emptyBox = (colour) =>
  svg(
    320,
    240,
    `<ellipse cx="160" cy="206" rx="118" ry="14" ${soft(colour)}/><path d="M70 112l90 30 90-30v76l-90 30-90-30z" fill="${colour}" opacity=".3"/><path d="M160 142v76l90-30v-76z" fill="${colour}" opacity=".25"/><path d="M70 112l90 30-24 30-92-32zM250 112l-90 30 24 30 92-32z" fill="${colour}" opacity=".55"/><path d="M160 118c-4-26 14-30 10-52-2-14-18-16-20-4-2 14 20 16 34 4 14-13 18-30 40-34" fill="none" stroke="${colour}" stroke-width="3" stroke-linecap="round" stroke-dasharray="1 9"/><path d="M232 20l22 8-14 16-3-12z" fill="${colour}"/>`,
  )
export const coffee = (colour) =>
  svg(
    320,
    240,
    `<ellipse cx="152" cy="204" rx="112" ry="14" ${soft(colour)}/><path d="M82 96h136v52a48 48 0 0 1-48 48h-40a48 48 0 0 1-48-48z" fill="${colour}" opacity=".75"/><path d="M216 112h14a24 24 0 0 1 0 48h-16" fill="none" stroke="${colour}" stroke-width="12" opacity=".75"/><ellipse cx="150" cy="96" rx="68" ry="12" fill="${colour}"/><g fill="none" stroke="${colour}" stroke-width="6" stroke-linecap="round" opacity=".35"><path d="M122 70c-12-16 12-24 0-42"/><path d="M150 66c-12-16 12-28 0-48"/><path d="M178 70c-12-16 12-24 0-42"/></g>`,
  )
export const reading = (colour) =>
  svg(
    320,
    240,
    `<ellipse cx="160" cy="206" rx="118" ry="14" ${soft(colour)}/><path d="M160 66c-26-18-62-22-100-20v132c38-2 74 2 100 20z" fill="${colour}" opacity=".3"/><path d="M160 66c26-18 62-22 100-20v132c-38-2-74 2-100 20z" fill="${colour}" opacity=".5"/><path d="M82 80c20 0 38 3 54 9M82 106c20 0 38 3 54 9M238 80c-20 0-38 3-54 9M238 106c-20 0-38 3-54 9" fill="none" stroke="#fff" stroke-width="6" stroke-linecap="round"/>`,
  )

const noResults = (colour) =>
  svg(
    320,
    240,
    `<ellipse cx="160" cy="212" rx="110" ry="12" ${soft(colour)}/><path d="M196 144l48 48" fill="none" stroke="${colour}" stroke-width="22" stroke-linecap="round"/><circle cx="146" cy="94" r="66" fill="#fff" stroke="${colour}" stroke-width="14"/><circle cx="146" cy="94" r="58" ${soft(colour)}/><path d="M122 82v4M170 82v4M122 120c14-12 34-12 48 0" fill="none" stroke="${colour}" stroke-width="8" stroke-linecap="round"/>`,
  )
const uploadPlaceholder = svg(
  240,
  240,
  '<rect x="3" y="3" width="234" height="234" rx="28" fill="#f4f6f9" stroke="#c3ccd6" stroke-width="4" stroke-dasharray="12 12"/><g fill="none" stroke="#8d98a5" stroke-width="8" stroke-linecap="round" stroke-linejoin="round"><path d="M120 146V82M94 106l26-26 26 26"/><path d="M74 140v16a10 10 0 0 0 10 10h72a10 10 0 0 0 10-10v-16"/></g>',
)

const ofBrand = ([folder, brand]) =>
  Object.entries({
    logo: logoFile(logo(brand, brand.colours[0], brand.colours[0])),
    'logo-white': logoFile(logo(brand, '#fff', '#fff')),
    'logo-white-alt': svg(24, 24, drawMark(brand.mark, '#fff')),
    'logo-black': logoFile(logo(brand, '#1b2430', '#1b2430')),
    home: tile(brand, 12),
    cover: landscape(brand.cover),
    'menu-background': menuBackground(brand),
    empty: emptyBox(brand.colours[0]),
    coffee: coffee(brand.colours[0]),
    document: reading(brand.colours[0]),
  }).map(([name, content]) => ({ name: `brands/${folder}/${name}.svg`, svg: content }))

/** A kite in the sky. */
const SKY_FORGE = { title: 'Sky Forge', colours: ['#3ba7e0', '#1c6fb0'], mark: ['M12 3l6 7-6 8-6-8z', 'M12 18c2 2-2 2 0 4'] }

const { quorvane, ...others } = BRANDS
const favicon = (name, brand) => ({ name, svg: tile(brand, 10), width: 32, height: 32 })
/** The preview image for links to a site. */
export function sharedPicture(colours, { width, content }) {
  const scale = Math.min(5.4, 1000 / width)
  const place = `translate(${600 - (width * scale) / 2} ${315 - 12 * scale}) scale(${scale})`
  const ground = '<rect width="1200" height="630" fill="url(#brand)"/><rect width="1200" height="630" opacity=".15"/>'
  return svg(1200, 630, `${gradient(colours)}${ground}<g transform="${place}">${content}</g>`)
}

const share = ([folder, brand]) => ({
  name: `brands/${folder}/share.jpg`,
  svg: sharedPicture(brand.menu ?? brand.colours, logo(brand, '#fff', '#fff')),
  width: 1200,
  height: 630,
})

export const brandPictures = [
  ...Object.entries(BRANDS).flatMap(ofBrand),
  ...Object.entries(others).map(([folder, brand]) => favicon(`favicon/${brand.favicon ?? folder}/favicon.ico`, brand)),
  favicon('favicon/skyforge/favicon.ico', SKY_FORGE),
  favicon('favicon/favicon.ico', quorvane),
  { name: 'brands/quorvane/notification.png', svg: tile(quorvane, 12), width: 192, height: 192 },
  ...Object.entries({ ...BRANDS, 'sky-forge': SKY_FORGE }).map(share),
  { name: 'logo.quorvane.blue.svg', svg: logoFile(logo(quorvane, '#0094f6', '#0094f6')) },
  { name: 'empty.svg', svg: emptyBox('#0094f6') },
  { name: 'coffee.svg', svg: coffee('#0094f6') },
  { name: 'document.svg', svg: reading('#0094f6') },
  { name: 'no-results.svg', svg: noResults('#0094f6') },
  { name: 'upload-image-placeholder.svg', svg: uploadPlaceholder },
]
