import type { CSSProperties } from 'react'

const MOUTHS = ['M34 70q16-16 32 0', 'M34 67q16-8 32 0', 'M34 65h32', 'M34 62q16 10 32 0', 'M32 60q18 22 36 0']

/** A face for each value of the emotion slider. */
export function MoodFace({ value }: { value: number }) {
  const mouth = MOUTHS[Math.round(value) - 1] ?? MOUTHS[2]
  return (
    <svg viewBox="0 0 100 100" className="mood-face" aria-hidden="true">
      <circle cx="50" cy="50" r="46" />
      <g className="mood-eyes">
        <ellipse cx="35" cy="42" rx="5" ry="7" />
        <ellipse cx="65" cy="42" rx="5" ry="7" />
      </g>
      {/* The shape is also set as a style, because CSS can't animate the attribute. */}
      <path d={mouth} style={{ d: `path('${mouth}')` } as CSSProperties} />
    </svg>
  )
}
