import { type AnimationDocument, step } from '../../dsc/animation/LottieAnimation'
import './drawings.css'

const ARC_COLORS = ['#eb5757', '#f2994a', '#f2c94c', '#27ae60', '#2f80ed', '#9b51e0']

/** Nested arcs that wave, while a road is on its way. */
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
