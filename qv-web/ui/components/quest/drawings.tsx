import { type AnimationDocument, step } from '../../dsc/animation/LottieAnimation'
import './drawings.css'

const ARC_COLORS = ['#eb5757', '#f2994a', '#f2c94c', '#27ae60', '#2f80ed', '#9b51e0']

/** Waving arcs, shown while a road is loading. */
export const ROAD_ANIMATION: AnimationDocument = {
  width: 300,
  height: 300,
  drawing: (
    <g fill="none" strokeWidth="13" strokeLinecap="round">
      {ARC_COLORS.map((color, index) => {
        const radius = 120 - index * 17
        return (
          <path
            key={color}
            d={`M${150 - radius} 200a${radius} ${radius} 0 0 1 ${2 * radius} 0`}
            stroke={color}
            className="animation-arc"
            style={step(index)}
          />
        )
      })}
    </g>
  ),
}

const CONFETTI_COLORS = ['#eb5757', '#ffcf00', '#39b54a', '#56ccf2', '#9b51e0', '#ff9fb6', '#ffffff']

/** Positions spread over an area, the same each time. */
const scatter = (count: number, width: number, height: number) =>
  Array.from({ length: count }, (_, index) => ({ index, x: (index * 0.618034 * width) % width, y: (index * 0.754878 * height) % height }))

/** Confetti for a completed quest. */
export const QUEST_COMPLETE_ANIMATION: AnimationDocument = {
  width: 375,
  height: 375,
  drawing: scatter(56, 375, 300).map(({ index, x, y }) => (
    <rect
      key={index}
      x={x}
      y={y}
      width={index % 3 === 0 ? 11 : 7}
      height={index % 3 === 0 ? 5 : 7}
      rx={index % 3 === 1 ? 4 : 1}
      fill={CONFETTI_COLORS[index % CONFETTI_COLORS.length]}
      className="animation-confetti"
      style={step(index % 14)}
    />
  )),
}

/** Rising dust. */
export const QUEST_PARTICLES_ANIMATION: AnimationDocument = {
  width: 1080,
  height: 1920,
  drawing: scatter(30, 1080, 1920).map(({ index, x, y }) => (
    <circle key={index} cx={x} cy={y} r={6 + (index % 4) * 4} fill="white" className="animation-dust" style={step(index % 10)} />
  )),
}
