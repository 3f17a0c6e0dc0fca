// The default cover images: five landscapes in eight colour schemes.

const LIGHTS = [
  {
    sky: ['#8ac5f3', '#cdebfb', '#f5e8cd'],
    sun: '#fff6dd',
    land: ['#2f9d82', '#1f7c4d', '#145a3c'],
    water: ['#5fb0dc', '#3c8fc4', '#24679c'],
  },
  { sky: ['#5b7fd6', '#f2a69b', '#ffdba8'], sun: '#fff0c9', land: ['#7a5a9e', '#563f83', '#352a5f'] },
  { sky: ['#9ddcd6', '#dff5ea', '#fdf3d3'], sun: '#ffffff', land: ['#5fb6a2', '#2f8d8d', '#1c6272'] },
  { sky: ['#17264f', '#35508f', '#7f8fc4'], sun: '#f4f1e2', land: ['#27406f', '#182c52', '#0d1b36'] },
  {
    sky: ['#f7b98b', '#fbd9b0', '#fff0d6'],
    sun: '#fffaf0',
    land: ['#d98b4a', '#a9613a', '#6f3f2f'],
    water: ['#e0a27c', '#b97a72', '#7c5568'],
  },
  { sky: ['#7fb0ea', '#c3d9f7', '#f3f0fa'], sun: '#ffffff', land: ['#8fa7cf', '#5f7fb3', '#3b5688'] },
  { sky: ['#f08fa0', '#f9c0b4', '#ffe6c9'], sun: '#fff4de', land: ['#b45a7d', '#7d3f6b', '#4c2a50'] },
  {
    sky: ['#74c7ea', '#bfe9f1', '#f4f7d9'],
    sun: '#fffbe0',
    land: ['#a9b83f', '#7b8f2e', '#4d6526'],
    water: ['#58b6d3', '#3495b8', '#1f6d92'],
  },
]

const hill = (x, y, width, height, colour) => `<ellipse cx="${x}" cy="${y + height}" rx="${width}" ry="${height}" fill="${colour}"/>`

const hills = ({ land: [back, middle, front] }, shift) =>
  hill(820 + shift, 430, 560, 420, back) + hill(250 + shift, 470, 520, 420, middle) + hill(1050 - shift, 560, 620, 300, front)

function mountains({ land: [back, middle, front] }, shift) {
  const range = (base, peaks, colour) =>
    `<path d="M-50 700V${base}L${peaks.map(([x, y]) => `${x + shift} ${y}`).join('L')}L1250 ${base}V700z" fill="${colour}" stroke="${colour}" stroke-width="24" stroke-linejoin="round"/>`
  return (
    range(
      520,
      [
        [160, 400],
        [360, 270],
        [520, 400],
        [760, 230],
        [980, 420],
      ],
      back,
    ) +
    range(
      580,
      [
        [60, 480],
        [250, 390],
        [470, 530],
        [640, 430],
        [900, 560],
        [1080, 440],
      ],
      middle,
    ) +
    hill(500 - shift, 590, 1000, 220, front)
  )
}

function sea({ land, water: [back, middle, front] = land }, shift) {
  const wave = (y, colour, opacity) =>
    `<path d="M0 ${y}q75 -16 150 0t150 0t150 0t150 0t150 0t150 0t150 0t150 0V700H0z" fill="${colour}" opacity="${opacity}"/>`
  const boat = `<g transform="translate(${330 + shift * 2} 418)"><path d="M-46 14h92l-18 26h-56z" fill="${front}"/><path d="M-4 4V-78L-44 4zM6 4V-60L40 4z" fill="#fff" opacity=".92"/></g>`
  return `<rect y="420" width="1200" height="280" fill="${back}"/>${wave(470, middle, 0.45)}${boat}${wave(530, middle, 0.8)}${wave(600, front, 0.9)}`
}

function woods({ land: [back, middle, front] }, shift) {
  const tree = (x, y, size, colour) =>
    `<path d="M${x} ${y - size * 2.4}q${size * 0.9} ${size * 1.2} ${size * 0.7} ${size * 2.4}h-${size * 1.4}q-${size * 0.2} -${size * 1.2} ${size * 0.7} -${size * 2.4}z" fill="${colour}"/>`
  const row = (y, size, colour, step) =>
    Array.from({ length: Math.ceil(1400 / step) }, (_, index) => {
      const uneven = ((index * 37 + shift) % 23) / 23
      return tree((index - 1) * step + uneven * 20, y + uneven * 24, size * (0.8 + uneven * 0.5), colour)
    }).join('')
  const ground = (y, colour) => `<rect y="${y}" width="1200" height="300" fill="${colour}"/>`
  return (
    hill(700 + shift, 370, 700, 300, back) + row(505, 52, middle, 66) + ground(500, middle) + row(640, 84, front, 118) + ground(635, front)
  )
}

const fields = ({ land: [back, middle, front] }, shift) =>
  hill(300 + shift, 440, 760, 400, back) +
  `<path d="M0 560C300 ${430 + shift} 700 620 1200 470V700H0z" fill="${middle}"/>` +
  [0, 1, 2, 3]
    .map(
      (row) =>
        `<path d="M0 ${600 + row * 34}C320 ${500 + row * 40} 720 ${660 + row * 12} 1200 ${530 + row * 42}" fill="none" stroke="${front}" stroke-width="${8 + row * 4}" opacity=".5"/>`,
    )
    .join('')

const VIEWS = [hills, sea, mountains, fields, woods]

export function landscape(number) {
  const light = LIGHTS[number % LIGHTS.length]
  const shift = ((number * 53) % 120) - 60
  const sunX = 240 + ((number * 271) % 720)
  const sunY = 150 + ((number * 29) % 90)
  const stops = light.sky.map((colour, index) => `<stop offset="${index * 0.42}" stop-color="${colour}"/>`).join('')
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 1200 675" preserveAspectRatio="xMidYMid slice">
<linearGradient id="sky" x2="0" y2="1">${stops}</linearGradient>
<rect width="1200" height="675" fill="url(#sky)"/>
<circle cx="${sunX}" cy="${sunY}" r="112" fill="${light.sun}" opacity=".35"/><circle cx="${sunX}" cy="${sunY}" r="66" fill="${light.sun}"/>
${VIEWS[number % VIEWS.length](light, shift)}
</svg>`
}

export const landscapes = Array.from({ length: 41 }, (_, index) => ({
  name: `defaults/cover_images/CoverPhoto-${index + 1}.jpg`,
  svg: landscape(index + 1),
  width: 1200,
  height: 675,
}))
