import type { CSSProperties, ReactNode } from 'react'
import './LottieAnimation.css'

/** A drawing whose parts are animated by their CSS classes. */
export interface AnimationDocument {
  width: number
  height: number
  drawing: ReactNode
}

/** Staggers the animation of a drawing's parts. */
export const step = (index: number) => ({ '--step': index }) as CSSProperties

interface LottieAnimationProps {
  lottieData: AnimationDocument
  width?: string | number
  height?: string | number
  customStyle?: CSSProperties
  /** True by default. If false, the animation plays once and stops at its last frame. */
  loop?: boolean
  /** The `preserveAspectRatio` of the SVG. */
  aspectRatio?: string
}

export function LottieAnimation(props: LottieAnimationProps) {
  const { lottieData, width = '300', height = '300', customStyle = { opacity: 0.4 }, loop = true, aspectRatio = 'xMidYMid slice' } = props
  return (
    <div className={`animation ${loop ? '' : 'animation-once'}`.trimEnd()} style={customStyle}>
      <svg
        viewBox={`0 0 ${lottieData.width} ${lottieData.height}`}
        width={width}
        height={height}
        preserveAspectRatio={aspectRatio}
        aria-hidden="true"
      >
        {lottieData.drawing}
      </svg>
    </div>
  )
}
