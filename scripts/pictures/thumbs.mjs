import { wordShape } from './wordShapes.mjs'

const SIZE = { width: 400, height: 400 }

const thumb = (name, from, to, content) => ({
  name: `defaults/thumbs/${name}.jpg`,
  ...SIZE,
  svg: `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 400 400"><linearGradient id="ground" x2="1" y2="1"><stop stop-color="${from}"/><stop offset="1" stop-color="${to}"/></linearGradient><rect width="400" height="400" fill="url(#ground)"/>${content}</svg>`,
})

const letters = [...'ABCDEFGHIJKLMNOPQRSTUVWXYZ'].map((letter, index) => {
  const hue = (index * 47 + 200) % 360
  const glow = `<circle cx="${60 + ((index * 83) % 280)}" cy="330" r="190" fill="#fff" opacity=".1"/><circle cx="${340 - ((index * 61) % 260)}" cy="30" r="130" fill="#fff" opacity=".1"/>`
  const { d } = wordShape(letter, { x: 200, y: 268, size: 190, centred: true })
  return thumb(`Default-${letter}`, `oklch(0.68 0.14 ${hue})`, `oklch(0.52 0.17 ${hue + 40})`, `${glow}<path d="${d}" fill="#fff"/>`)
})

const bows = ['#ff6b6b', '#ffb057', '#ffe07a', '#6fd08c', '#4fb3f6', '#8b6cf6']
  .map((colour, index) => `<circle cx="200" cy="330" r="${222 - index * 26}" fill="none" stroke="${colour}" stroke-width="26"/>`)
  .join('')

const person = '<circle cx="200" cy="158" r="66" fill="#fff"/><path d="M66 400c0-92 58-146 134-146s134 54 134 146z" fill="#fff"/>'

const page = `<g transform="translate(110 74)"><path d="M0 20A20 20 0 0 1 20 0h100l60 60v172a20 20 0 0 1-20 20H20a20 20 0 0 1-20-20z" fill="#fff"/><path d="M120 0v40a20 20 0 0 0 20 20h40z" fill="#c9d6e6"/><path d="M36 106h108M36 142h108M36 178h64" stroke="#9fb3c9" stroke-width="12" stroke-linecap="round"/></g>`

export const thumbs = [
  ...letters,
  thumb('Default5-RAINBOW', '#d9f0ff', '#f7ecff', bows),
  thumb('user/Profile1-Black', '#55616f', '#1b2430', person),
  { ...thumb('', '#dbe7f4', '#b9cbe0', page), name: 'document.jpeg' },
]
