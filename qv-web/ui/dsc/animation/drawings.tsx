import { type AnimationDocument, step } from './LottieAnimation'

/** The standard spinner. */
export const SPINNER_ANIMATION: AnimationDocument = {
  width: 500,
  height: 500,
  drawing: (
    <g fill="none" strokeWidth="30" strokeLinecap="round">
      <circle cx="250" cy="250" r="130" className="animation-stroke-faint" />
      <path d="M250 120a130 130 0 0 1 130 130" className="animation-stroke animation-turn" style={{ transformOrigin: '250px 250px' }} />
    </g>
  ),
}

/** For a list that is loading more. It is displayed as a strip, so only the middle is visible. */
export const SQUARE_LOADING_ANIMATION: AnimationDocument = {
  width: 800,
  height: 600,
  drawing: [205, 335, 465, 595].map((x, index) => (
    <rect key={x} x={x - 38} y="262" width="76" height="76" rx="18" className="animation-fill animation-square" style={step(index)} />
  )),
}

/** For pull-to-refresh. */
export const LOADING_ANIMATION: AnimationDocument = {
  width: 400,
  height: 400,
  drawing: ['animation-fill', 'animation-accent', 'animation-fill'].map((colour, index) => (
    <circle key={index} cx={120 + index * 80} cy="200" r="28" className={`${colour} animation-pulse`} style={step(index)} />
  )),
}

/** A tick that is drawn once. */
export const CHECKBOX_ANIMATION: AnimationDocument = {
  width: 100,
  height: 100,
  drawing: (
    <g fill="none" strokeWidth="5" strokeLinecap="round" strokeLinejoin="round">
      <circle cx="50" cy="50" r="42" className="animation-success-soft animation-pop" />
      <path d="M50 8a42 42 0 1 1-.1 0z" pathLength="1" className="animation-success animation-draw" />
      <path d="M32 51.5l12.5 12.5L69 38" pathLength="1" className="animation-success animation-draw" style={step(2)} />
    </g>
  ),
}

/** For orders that are being paid or fulfilled, and for setting up a shop. */
export const ROCKET_ANIMATION: AnimationDocument = {
  width: 1147,
  height: 1722,
  drawing: (
    <>
      <g fill="none" strokeWidth="20" strokeLinecap="round" className="animation-stroke-faint">
        {[130, 300, 880, 1030].map((x, index) => (
          <path key={x} d={`M${x} 300v200`} className="animation-fall" style={step(index)} />
        ))}
      </g>
      <g className="animation-hover">
        <path d="M470 1120c-20 180 40 300 103 380 63-80 123-200 103-380z" className="animation-warm animation-flame" />
        <path d="M520 1110c-10 110 20 180 53 230 33-50 63-120 53-230z" className="animation-glow animation-flame" />
        <path d="M400 830l-150 170v170l190-70zM746 830l150 170v170l-190-70z" className="animation-accent" />
        <path d="M573 260c150 150 220 350 190 640l-50 230H433l-50-230c-30-290 40-490 190-640z" className="animation-fill" />
        <path d="M573 260c62 62 110 134 143 220H430c33-86 81-158 143-220z" className="animation-accent" />
        <circle cx="573" cy="680" r="88" className="animation-paper" />
        <circle cx="573" cy="680" r="52" className="animation-sky" />
      </g>
    </>
  ),
}

/** For a search. */
export const TELESCOPE_ANIMATION: AnimationDocument = {
  width: 1000,
  height: 1000,
  drawing: (
    <>
      {[
        [180, 230, 16],
        [380, 120, 11],
        [860, 190, 14],
        [880, 480, 10],
        [620, 90, 9],
      ].map(([x, y, radius], index) => (
        <circle key={x} cx={x} cy={y} r={radius} className="animation-warm animation-twinkle" style={step(index)} />
      ))}
      <path
        d="M500 580l-150 300M500 580l150 300M500 580v300"
        fill="none"
        strokeWidth="32"
        strokeLinecap="round"
        className="animation-stroke-faint"
      />
      <g className="animation-look" style={{ transformOrigin: '500px 570px' }}>
        <g transform="rotate(-28 500 570)">
          <rect x="210" y="515" width="180" height="110" rx="24" className="animation-accent" />
          <rect x="370" y="490" width="260" height="160" rx="24" className="animation-fill" />
          <rect x="610" y="460" width="220" height="220" rx="30" className="animation-fill" />
          <rect x="800" y="445" width="60" height="250" rx="30" className="animation-accent" />
        </g>
      </g>
      <circle cx="500" cy="580" r="44" className="animation-paper" />
      <circle cx="500" cy="580" r="24" className="animation-accent" />
    </>
  ),
}

/** Fills the whole window while something large is loading. */
export const BALLS_ANIMATION: AnimationDocument = {
  width: 1000,
  height: 1000,
  drawing: (
    <>
      <rect width="1000" height="1000" className="animation-sky" />
      {['animation-fill', 'animation-accent', 'animation-warm', 'animation-paper'].map((colour, index) => (
        <circle key={colour} cx={260 + index * 160} cy="520" r="62" className={`${colour} animation-bounce`} style={step(index)} />
      ))}
    </>
  ),
}
