import type { ReactNode } from 'react'

// The parts of all heroes, drawn on a canvas of 120 by 160 with the face around (60, 52). The class of a shape determines its colour.

const FRINGE = 'M27 52Q22 16 60 16Q98 16 93 52Q88 36 73 34Q60 41 46 34Q32 38 27 52Z'
const fringe = <path className="hair-color" d={FRINGE} />

interface HairStyle {
  /** Drawn behind the head and the body. */
  back?: ReactNode
  front: ReactNode
}

const HAIR = {
  short: { front: fringe },
  spikes: {
    front: (
      <path
        className="hair-color"
        d="M27 52L17 34L30 33L25 16L42 22L48 4L62 18L80 5L82 22L98 17L93 33L104 36L93 52Q87 36 72 35Q60 42 46 35Q33 38 27 52Z"
      />
    ),
  },
  long: {
    back: <path className="hair-color" d="M25 46Q24 14 60 14Q96 14 95 46L101 92Q104 104 92 103L28 103Q16 104 19 92Z" />,
    front: fringe,
  },
  bob: {
    back: <path className="hair-color" d="M22 50Q20 13 60 13Q100 13 98 50L99 70Q98 82 86 82L34 82Q22 82 21 70Z" />,
    front: fringe,
  },
  afro: { back: <circle className="hair-color" cx={60} cy={38} r={45} />, front: fringe },
  ponytail: {
    back: <path className="hair-color" d="M80 22Q120 10 116 56Q116 76 104 88Q104 62 90 48Z" />,
    front: fringe,
  },
  buns: {
    back: (
      <>
        <circle className="hair-color" cx={30} cy={18} r={14} />
        <circle className="hair-color" cx={90} cy={18} r={14} />
      </>
    ),
    front: fringe,
  },
  curls: {
    front: (
      <>
        {fringe}
        {[24, 36, 52, 68, 84, 96].map((x, index) => (
          <circle key={x} className="hair-color" cx={x} cy={[42, 25, 17, 17, 25, 42][index]} r={11} />
        ))}
      </>
    ),
  },
  mohawk: { front: <path className="hair-color" d="M47 36Q38 6 62 -1Q86 4 73 36Q60 43 47 36Z" /> },
} satisfies Record<string, HairStyle>
export type Hair = keyof typeof HAIR
export const HAIR_STYLES: Record<Hair, HairStyle> = HAIR

/** Cut out of the helmet and the hood, so that the face is visible. */
const FACE_HOLE = 'M60 32Q89 32 89 56Q89 80 60 80Q31 80 31 56Q31 32 60 32Z'

export const GEARS = {
  mask: <path className="clothing-2" d="M26 50Q44 40 60 47Q76 40 94 50Q93 68 76 67Q65 66 60 61Q55 66 44 67Q27 68 26 50Z" />,
  cowl: <path className="clothing-1" d="M25 64L22 6L41 21Q60 13 79 21L98 6L95 64Q78 70 60 61Q42 70 25 64Z" />,
  tiara: (
    <>
      <path className="clothing-2" d="M31 40Q46 29 52 26L60 13L68 26Q74 29 89 40L87 45Q60 31 33 45Z" />
      <circle className="clothing-1" cx={60} cy={27} r={4} />
    </>
  ),
  helmet: (
    <>
      <path className="clothing-2" d="M57 0H63V16H57Z" />
      <circle className="clothing-2" cx={60} cy={1} r={6} />
      <path className="clothing-1" fillRule="evenodd" d={`M60 10Q102 10 102 54Q102 90 60 90Q18 90 18 54Q18 10 60 10Z${FACE_HOLE}`} />
      <circle className="clothing-2" cx={20} cy={56} r={8} />
      <circle className="clothing-2" cx={100} cy={56} r={8} />
    </>
  ),
  hood: <path className="clothing-1" fillRule="evenodd" d={`M60 0Q102 20 101 60Q98 92 60 92Q22 92 19 60Q18 20 60 0Z${FACE_HOLE}`} />,
  crown: <path className="clothing-3" d="M33 31L29 6L46 17L60 0L74 17L91 6L87 31Q60 20 33 31Z" />,
  headband: <path className="clothing-2" d="M26 44Q28 34 33 30Q60 20 87 30Q92 34 94 44Q60 28 26 44Z" />,
  goggles: (
    <>
      <path className="clothing-1" d="M25 40Q28 30 32 27Q60 17 88 27Q92 30 95 40Q60 25 25 40Z" />
      {[45, 75].map((x) => (
        <g key={x}>
          <circle className="clothing-2" cx={x} cy={29} r={12} />
          <circle className="clothing-3" cx={x} cy={29} r={7.5} />
        </g>
      ))}
    </>
  ),
  headphones: (
    <>
      <path className="clothing-2" d="M22 52Q16 8 60 8Q104 8 98 52L91 52Q95 15 60 15Q25 15 29 52Z" />
      <rect className="clothing-1" x={16} y={42} width={15} height={26} rx={7} />
      <rect className="clothing-1" x={89} y={42} width={15} height={26} rx={7} />
    </>
  ),
  flower: (
    <>
      {[0, 72, 144, 216, 288].map((turn) => (
        <circle key={turn} className="clothing-2" cx={88} cy={17} r={6.5} transform={`rotate(${turn} 88 26)`} />
      ))}
      <circle className="clothing-1" cx={88} cy={26} r={5} />
    </>
  ),
} satisfies Record<string, ReactNode>
export type Gear = keyof typeof GEARS

/** On the chest, around (60, 101). */
export const EMBLEMS = {
  bolt: 'M64 90L52 103H59L55 113L69 99H61Z',
  star: 'M60 90L63.2 97.6L71.4 98.3L65.2 103.7L67.1 111.7L60 107.4L52.9 111.7L54.8 103.7L48.6 98.3L56.8 97.6Z',
  heart: 'M60 112Q46 102 50 94Q56 88 60 96Q64 88 70 94Q74 102 60 112Z',
  moon: 'M64 91A11 11 0 1 0 70 107A10 10 0 0 1 64 91Z',
  sun: 'M60 89L63 94L69 92L68 98L73 101L68 104L69 110L63 108L60 113L57 108L51 110L52 104L47 101L52 98L51 92L57 94Z',
  leaf: 'M50 111Q46 92 70 91Q74 112 50 111Z',
  drop: 'M60 89Q70 101 68 106Q65 113 60 113Q55 113 52 106Q50 101 60 89Z',
} satisfies Record<string, string>
export type Emblem = keyof typeof EMBLEMS
