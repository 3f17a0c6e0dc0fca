import { type AnimationDocument, step } from '../animation/LottieAnimation'

const picture = (drawing: AnimationDocument['drawing']): AnimationDocument => ({ width: 200, height: 150, drawing })

const blob = picture(
  <>
    <path d="M100 22c36 0 62 20 60 54s-28 54-62 52-60-24-58-56 26-50 60-50z" className="animation-fill-faint animation-sway" />
    <path d="M102 42c24 0 40 14 38 36s-18 34-40 32-38-14-36-34 16-34 38-34z" className="animation-fill animation-sway" style={step(1)} />
  </>,
)

const orbit = picture(
  <>
    <circle cx="100" cy="75" r="52" fill="none" strokeWidth="3" className="animation-stroke-faint" />
    <circle cx="100" cy="75" r="18" className="animation-fill" />
    <g className="animation-turn" style={{ transformOrigin: '100px 75px' }}>
      <circle cx="152" cy="75" r="9" className="animation-accent" />
    </g>
  </>,
)

const bounce = picture(
  [60, 100, 140].map((x, index) => <circle key={x} cx={x} cy="75" r="12" className="animation-fill animation-beat" style={step(index)} />),
)

const book = picture(
  <>
    <path d="M100 44C84 33 60 30 34 31v82c26-1 50 2 66 13z" className="animation-fill" />
    <path d="M100 44c16-11 40-14 66-13v82c-26-1-50 2-66 13z" className="animation-accent" />
    {[0, 1].map((index) => (
      <path
        key={index}
        d="M100 44c14-9 34-12 56-11v78c-22-1-42 2-56 13z"
        className="animation-fill-faint animation-leaf"
        style={{ ...step(index), transformOrigin: '100px 75px' }}
      />
    ))}
  </>,
)

const paperplane = picture(
  <g className="animation-sway">
    <path d="M160 28 40 74l42 18z" className="animation-fill" />
    <path d="M160 28 82 92l8 36 16-24 26 12z" className="animation-accent" />
  </g>,
)

const chat = picture(
  [
    [20, 22, 110],
    [70, 62, 110],
    [20, 102, 80],
  ].map(([x, y, width], index) => (
    <rect key={y} x={x} y={y} width={width} height="28" rx="14" className="animation-fill-faint animation-twinkle" style={step(index)} />
  )),
)

export const LOADING_PICTURES = { blob_small: blob, blob, orbit, bounce, book, paperplane, chat_skelly: chat }
