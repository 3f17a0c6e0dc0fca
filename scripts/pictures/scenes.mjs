// Illustrations for posts in the sample data.

const picture = (name, [top, bottom], content, { width = 1200, height = 675 } = {}) => ({
  name: `scenes/${name}.jpg`,
  width,
  height,
  svg: `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${width} ${height}" preserveAspectRatio="xMidYMid slice"><linearGradient id="ground" x2="0" y2="1"><stop stop-color="${top}"/><stop offset="1" stop-color="${bottom}"/></linearGradient><rect width="${width}" height="${height}" fill="url(#ground)"/>${content}</svg>`,
})

const repeat = (count, draw) => Array.from({ length: count }, (_, index) => draw(index)).join('')
const at = (x, y, content, size = 1, turn = 0) => `<g transform="translate(${x} ${y}) rotate(${turn}) scale(${size})">${content}</g>`
const ripples = (y, colour) =>
  repeat(9, (row) => {
    const x = (row * 397) % 1100
    return `<path d="M${x} ${y + row * 26}h${90 + ((row * 53) % 120)}" stroke="${colour}" stroke-width="6" stroke-linecap="round" opacity=".5"/>`
  })

const kingfisher = picture(
  'kingfisher',
  ['#bfe3ea', '#eef3d8'],
  `<path d="M0 500h1200v175H0z" fill="#6fb3c4"/>${ripples(520, '#d8f0f2')}
  <path d="M-20 470C240 440 520 500 900 400" fill="none" stroke="#6b4a36" stroke-width="26" stroke-linecap="round"/>
  <path d="M300 455c40 -60 90 -70 130 -60c-20 50 -70 70 -130 60z" fill="#7fa650"/><path d="M170 452c-10 -50 20 -90 60 -100c10 50 -20 90 -60 100z" fill="#94b85c"/>
  ${at(
    640,
    290,
    `<path d="M-20 150l-14 56l44 -10l10 -50z" fill="#1d5f9e"/>
    <path d="M-60 30C-60 -20 -20 -60 40 -60C100 -60 110 -10 100 40C90 110 50 160 0 170C-40 150 -60 90 -60 30z" fill="#e98a3c"/>
    <path d="M-64 20C-70 -30 -30 -74 30 -74C50 -74 70 -68 80 -56C30 -50 10 0 0 60C-6 110 -10 150 -16 186C-50 150 -60 80 -64 20z" fill="#2487c7"/>
    <path d="M-52 -10C-56 -80 -10 -120 50 -116C104 -112 124 -76 116 -40C96 -14 40 0 -10 10z" fill="#2f9bd8"/>
    <path d="M112 -84l150 22l-148 20z" fill="#29323c"/><path d="M20 -62c30 -10 60 -10 84 0c-10 24 -60 30 -84 0z" fill="#e98a3c"/><path d="M-8 -50c14 -6 26 0 28 14c-10 8 -24 4 -28 -14z" fill="#fff"/>
    <circle cx="72" cy="-78" r="11" fill="#1a2027"/><circle cx="76" cy="-82" r="3.5" fill="#fff"/>
    <path d="M6 168v24M30 164v26" stroke="#c8503c" stroke-width="9" stroke-linecap="round"/>`,
    1.05,
  )}`,
)

const sapling = (x, y, size) =>
  at(
    x,
    y,
    `<path d="M0 0C4 -50 -4 -100 0 -170" fill="none" stroke="#6b4a36" stroke-width="9" stroke-linecap="round"/>
    ${repeat(6, (leaf) => `<ellipse cx="${leaf % 2 ? 34 : -34}" cy="${-60 - leaf * 20}" rx="34" ry="15" transform="rotate(${leaf % 2 ? -28 : 28} ${leaf % 2 ? 34 : -34} ${-60 - leaf * 20})" fill="${leaf % 2 ? '#6fa948' : '#88bf5a'}"/>`)}
    <path d="M-30 4h60" stroke="#4f3a2a" stroke-width="12" stroke-linecap="round"/><path d="M24 4V-120" stroke="#d9b98a" stroke-width="7" stroke-linecap="round"/>`,
    size,
  )
const saplings = picture(
  'saplings',
  ['#9fd0ee', '#f4efd6'],
  `<circle cx="960" cy="150" r="70" fill="#fff6dd"/><path d="M0 420C300 340 700 430 1200 350V675H0z" fill="#79ad62"/><path d="M0 500C400 430 800 520 1200 450V675H0z" fill="#5c9350"/>
  ${repeat(6, (index) => sapling(140 + index * 185, 480 - (index % 2) * 20, 0.7))}${repeat(4, (index) => sapling(190 + index * 280, 640 - (index % 2) * 16, 1.15))}`,
)

const soil = picture(
  'soil',
  ['#cfe6f2', '#f3efdc'],
  `<path d="M0 170q300 -30 600 0t600 0V675H0z" fill="#3f2c22"/><path d="M0 300q300 30 600 0t600 0V675H0z" fill="#6e4a31"/><path d="M0 440q300 -26 600 0t600 0V675H0z" fill="#a5744a"/><path d="M0 570q300 22 600 0t600 0V675H0z" fill="#d3ab79"/>
  ${repeat(40, (index) => `<path d="M${index * 31 + 6} 172q${index % 2 ? 8 : -8} -30 ${index % 3 ? 4 : -10} -${44 + ((index * 17) % 34)}" fill="none" stroke="${index % 2 ? '#6a9c4a' : '#84b55e'}" stroke-width="7" stroke-linecap="round"/>`)}
  ${repeat(16, (index) => `<ellipse cx="${(index * 211) % 1180}" cy="${470 + ((index * 67) % 180)}" rx="${14 + ((index * 7) % 22)}" ry="${9 + ((index * 5) % 12)}" fill="#e7d2b0" opacity=".7"/>`)}
  <path d="M330 250q40 -34 80 0t80 0t80 -4" fill="none" stroke="#e29a8c" stroke-width="20" stroke-linecap="round"/><path d="M800 360q30 26 64 0t60 6" fill="none" stroke="#d98878" stroke-width="16" stroke-linecap="round"/>
  <path d="M1050 172v330" stroke="#fff" stroke-width="12"/>${repeat(7, (index) => `<path d="M1050 ${200 + index * 48}h${index % 2 ? 22 : 38}" stroke="#fff" stroke-width="7"/>`)}`,
)

const bread = picture(
  'bread',
  ['#f6dfc0', '#e9b987'],
  `<path d="M0 470h1200v205H0z" fill="#9a6a43"/><path d="M150 470h900v52H150z" fill="#c9935f"/>
  <path d="M250 470C230 300 380 210 600 210s370 90 350 260z" fill="#b4692f"/><path d="M290 460C290 320 410 246 600 246s310 74 310 214z" fill="#cd8442"/>
  ${repeat(4, (index) => `<path d="M${392 + index * 120} 300q40 70 10 140" fill="none" stroke="#f4d5a2" stroke-width="24" stroke-linecap="round"/>`)}
  ${repeat(3, (index) => `<path d="M${480 + index * 120} 170q-24 -34 0 -66t0 -66" fill="none" stroke="#fff" stroke-width="9" stroke-linecap="round" opacity=".55"/>`)}
  ${repeat(26, (index) => `<circle cx="${190 + ((index * 137) % 830)}" cy="${548 + ((index * 41) % 90)}" r="${3 + (index % 4)}" fill="#f4d5a2"/>`)}`,
)

const pot = (x, colour, path) => at(x, 0, `<path d="${path}" fill="${colour}"/>`)
const pots = picture(
  'pots',
  ['#e9e4da', '#d6cdbd'],
  `<path d="M0 250h1200v24H0zM0 560h1200v24H0z" fill="#8a6a4d"/>
  ${pot(170, '#7fa3a8', 'M-60 250c-34 -70 -20 -120 10 -140v-30h100v30c30 20 44 70 10 140z')}${pot(380, '#c9774f', 'M-80 250l-14 -90h188l-14 90z')}${pot(610, '#e4d7bd', 'M-54 250c-50 -60 -10 -120 24 -130c4 -30 56 -30 60 0c34 10 74 70 24 130z')}${pot(820, '#47606f', 'M-70 250v-110h140v110zM70 160h34v60H70v-18h16v-24H70z')}${pot(1030, '#d79a7d', 'M-50 250c-20 -40 -20 -150 -6 -180h112c14 30 14 140 -6 180z')}
  ${pot(200, '#d9b15c', 'M-110 560c-10 -60 -30 -70 -30 -90h280c0 20 -20 30 -30 90z')}${pot(520, '#5c8a72', 'M-70 560c-60 -100 -10 -180 30 -200v-26h80v26c40 20 90 100 30 200z')}${pot(790, '#b65a48', 'M-80 560v-130h160v130zM80 450h44v80H80v-22h20v-36H80z')}${pot(1040, '#9db7c4', 'M-100 560c-20 -50 -24 -80 -24 -110h248c0 30 -4 60 -24 110z')}`,
)

const lanterns = picture(
  'lanterns',
  ['#141c3d', '#3a2f63'],
  `<circle cx="950" cy="140" r="64" fill="#f6efd4"/><circle cx="922" cy="124" r="60" fill="#1a2145"/>
  ${repeat(40, (index) => `<circle cx="${(index * 223) % 1200}" cy="${(index * 61) % 320}" r="${1.5 + (index % 3)}" fill="#fff" opacity=".8"/>`)}
  <path d="M0 190Q300 300 600 230T1200 250" fill="none" stroke="#0e142c" stroke-width="6"/>
  ${repeat(7, (index) => {
    const x = 90 + index * 170
    const y = 232 + (index % 3) * 22
    return `<circle cx="${x}" cy="${y + 50}" r="96" fill="#ffc76b" opacity=".14"/><path d="M${x} ${y - 8}v18" stroke="#0e142c" stroke-width="5"/><rect x="${x - 32}" y="${y + 8}" width="64" height="84" rx="26" fill="${['#ffc76b', '#ff9d6b', '#ffe29a'][index % 3]}"/><rect x="${x - 18}" y="${y + 2}" width="36" height="10" rx="4" fill="#8a4f35"/>`
  })}
  ${repeat(9, (index) => {
    const x = 120 + index * 120
    return `<path d="M${x - 52} 675c0 -90 20 -130 52 -130s52 40 52 130z" fill="${['#20294f', '#2b2553', '#1a2347'][index % 3]}"/><circle cx="${x}" cy="510" r="34" fill="${['#c98f6b', '#8a5a3f', '#e0b18c'][index % 3]}"/><ellipse cx="${x}" cy="522" rx="9" ry="11" fill="#4a2430"/>`
  })}`,
)

const boat = (x, y, colour, turn = 0) =>
  at(
    x,
    y,
    `<path d="M-190 0C-90 -50 90 -50 190 0C90 50 -90 50 -190 0z" fill="${colour}"/><ellipse rx="64" ry="22" fill="#27323b"/><circle r="24" cy="-4" fill="#e7b98f"/><path d="M-24 -8a24 24 0 0 1 48 0z" fill="#d9503f"/><path d="M-60 74L60 -74" stroke="#f1e2c2" stroke-width="9" stroke-linecap="round"/><ellipse cx="-66" cy="82" rx="16" ry="30" transform="rotate(39 -66 82)" fill="#f1e2c2"/><ellipse cx="66" cy="-82" rx="16" ry="30" transform="rotate(39 66 -82)" fill="#f1e2c2"/>`,
    0.9,
    turn,
  )
const kayaks = picture(
  'kayaks',
  ['#5fb0c8', '#3b8aa8'],
  `${ripples(60, '#c4e8ee')}${ripples(330, '#c4e8ee')}<path d="M0 0h1200C900 70 500 20 0 110z" fill="#7fae62"/><path d="M0 675V600C400 540 800 660 1200 570V675z" fill="#6a9c52"/>
  ${boat(360, 260, '#f2b544', -8)}${boat(720, 390, '#e06a4a', 6)}${boat(930, 210, '#f4efe2', -4)}`,
)

const mill = picture(
  'mill',
  ['#a9d3ee', '#f6ecd2'],
  `<path d="M0 430C300 350 800 410 1200 340V675H0z" fill="#7daa68"/><path d="M0 540h1200v135H0z" fill="#5f9fbd"/>${ripples(556, '#cfe9f0')}
  <path d="M420 540V250h360v290z" fill="#efe3cd"/><path d="M380 262L600 110l220 152z" fill="#a2513f"/><path d="M700 170v-70h44v100z" fill="#8a4536"/>
  <path d="M560 540V430a40 40 0 0 1 80 0v110z" fill="#6b4a36"/>${[470, 690].map((x) => `<rect x="${x}" y="310" width="46" height="58" rx="4" fill="#86b3c9" stroke="#6b4a36" stroke-width="7"/>`).join('')}
  ${at(860, 470, `<circle r="112" fill="none" stroke="#6b4a36" stroke-width="17"/><circle r="70" fill="none" stroke="#6b4a36" stroke-width="9"/>${repeat(10, (index) => `<g transform="rotate(${index * 36})"><path d="M0 0V-112" stroke="#6b4a36" stroke-width="9"/><path d="M-24 -118h48" stroke="#8a6446" stroke-width="15"/></g>`)}<circle r="16" fill="#4f3a2a"/>`)}
  ${at(190, 430, `<path d="M0 0v-90" stroke="#6b4a36" stroke-width="20"/><circle cy="-150" r="86" fill="#4f8a4a"/><circle cx="-50" cy="-110" r="56" fill="#5f9c57"/>`)}`,
)

const SAIL = 'M0 -230L150 -60L0 190L-150 -60z'
const kite = (level) => {
  const sticks = '<path d="M0 -230V190M-150 -60H150" stroke="#8a6446" stroke-width="13" stroke-linecap="round"/>'
  const sail = `<path d="${SAIL}" fill="#f2b544"/><path d="M0 -230L150 -60H0z" fill="#e06a4a"/><path d="M0 190L-150 -60H0z" fill="#3f9bb5"/>`
  const tail = `<path d="M0 190q60 50 0 100t0 90" fill="none" stroke="#8a6446" stroke-width="7"/>${repeat(3, (index) => at(index % 2 ? 6 : 22, 236 + index * 54, '<path d="M0 0l-34 -16v32zM0 0l34 -16v32z" fill="#e06a4a"/>'))}`
  return `${level > 1 ? sail : ''}${sticks}${level > 2 ? tail : ''}`
}
const SQUARE = { width: 600, height: 600 }
const sky =
  '<ellipse cx="120" cy="520" rx="150" ry="44" fill="#fff" opacity=".7"/><ellipse cx="500" cy="110" rx="120" ry="34" fill="#fff" opacity=".7"/>'
const SKY = ['#9fd2f2', '#e6f4fb']

export const scenes = [
  ...[kingfisher, saplings, soil, bread, pots, lanterns, kayaks, mill],
  ...[1, 2, 3].map((level) => picture(`kite-${level}`, SKY, `${sky}${at(300, 270, kite(level), 0.82)}`, SQUARE)),
  picture('kite-shape', SKY, `${sky}${at(300, 270, `<path d="${SAIL}" fill="#31516b"/>`, 0.82)}`, SQUARE),
]
