import { svg } from './brands.mjs'
import { wordShape } from './wordShapes.mjs'

// Icons for payment cards, recognizable by colours and letters. They are our own drawings, not the companies' logos.
const word = (text, size, y, colour, more = '') =>
  `<path d="${wordShape(text, { x: 24, y, size, centred: true }).d}" fill="${colour}"${more}/>`
const circle = (x, y, radius, colour, more = '') => `<circle cx="${x}" cy="${y}" r="${radius}" fill="${colour}"${more}/>`
const slanted = (x, colour) => `<path d="M${x + 4} 7h10l-4 18h-10z" fill="${colour}"/>`
const column = (x, colour, letter) =>
  `<rect x="${x}" y="7" width="9" height="18" rx="3" fill="${colour}"/><path d="${wordShape(letter, { x: x + 4.5, y: 18.8, size: 8, centred: true }).d}" fill="#fff"/>`

const CARDS = {
  visa: { ground: '#fff', sign: word('VISA', 15, 21.4, '#1a3a8f', ' transform="skewX(-10) translate(3.1 0)"') },
  mastercard: { ground: '#26303c', sign: circle(19, 16, 9, '#e5484d') + circle(29, 16, 9, '#f5a524', ' opacity=".85"') },
  'american-express': { ground: '#2a74c5', sign: word('AMEX', 12.5, 20.4, '#fff') },
  discover: { ground: '#fff', sign: circle(42, 33, 14, '#f58220') + word('Discover', 8.5, 14.6, '#26303c') },
  'diners-club': {
    ground: '#fff',
    sign: `${circle(24, 16, 10.5, '#20639b')}<path d="M21 9.6a7 7 0 0 0 0 12.8zM27 9.6a7 7 0 0 1 0 12.8z" fill="#fff"/>`,
  },
  jcb: { ground: '#fff', sign: column(8.5, '#1f5fae', 'J') + column(19.5, '#cf2e3a', 'C') + column(30.5, '#2c9a48', 'B') },
  unionpay: { ground: '#fff', sign: slanted(8, '#d7263d') + slanted(17, '#1b4f8a') + slanted(26, '#0f8a80') },
}

const wordmark = wordShape('stripe', { x: 0, y: 20, size: 24 })

export const cardBrands = [
  { name: 'cards/stripe.svg', svg: svg(68, 28, `<path d="${wordmark.d}" fill="#616771"/>`) },
  ...Object.entries(CARDS).map(([name, { ground, sign }]) => ({
    name: `cards/${name}.svg`,
    svg: svg(
      48,
      32,
      `<clipPath id="card"><rect width="48" height="32" rx="5"/></clipPath><g clip-path="url(#card)"><rect width="48" height="32" fill="${ground}"/>${sign}</g><rect x=".5" y=".5" width="47" height="31" rx="4.5" fill="none" stroke="#1b2430" stroke-opacity=".16"/>`,
    ),
  })),
]
