import type { SVGProps } from 'react'
import { type AnimationDocument, step } from '../../dsc/animation/LottieAnimation'

// Icons that only the quest edition uses.

type DrawingProps = SVGProps<SVGSVGElement>

export const MailIcon = (props: DrawingProps) => (
  <svg
    width={20}
    height={21}
    viewBox="0 0 20 21"
    fill="none"
    stroke="currentColor"
    strokeWidth={2}
    strokeLinejoin="round"
    aria-hidden="true"
    {...props}
  >
    <path d="M2 4H18V17H2ZM2 5L10 11L18 5" />
  </svg>
)

export const KeyIcon = (props: DrawingProps) => (
  <svg width={18} height={21} viewBox="0 0 18 21" fill="currentColor" aria-hidden="true" {...props}>
    <path
      fillRule="evenodd"
      d="M9 0A6 6 0 0 1 11 11.6V14H14V17H11V21H7V11.6A6 6 0 0 1 9 0ZM9 3.6A2.3 2.3 0 1 0 9 8.2A2.3 2.3 0 1 0 9 3.6Z"
    />
  </svg>
)

export const PersonIcon = (props: DrawingProps) => (
  <svg width={18} height={21} viewBox="0 0 18 21" fill="currentColor" aria-hidden="true" {...props}>
    <path d="M9 1A4.7 4.7 0 1 1 9 10.4A4.7 4.7 0 1 1 9 1ZM0 20Q0 12 9 12Q18 12 18 20Z" />
  </svg>
)

export const CakeIcon = (props: DrawingProps) => (
  <svg width={22} height={22} viewBox="0 0 58 58" fill="currentColor" aria-hidden="true" {...props}>
    <path d="M29 3Q35 11 29 15Q23 11 29 3ZM26 17H32V25H46Q52 25 52 31V36Q46 42 40 36Q34 42 29 36Q24 42 18 36Q12 42 6 36V31Q6 25 12 25H26ZM6 42Q12 46 18 42Q24 46 29 42Q34 46 40 42Q46 46 52 42V54H6Z" />
  </svg>
)

/** A twinkling light bulb, for a hint. */
export const HINT_ANIMATION: AnimationDocument = {
  width: 100,
  height: 100,
  drawing: (
    <>
      {[
        [22, 38],
        [32, 20],
        [50, 13],
        [68, 20],
        [78, 38],
      ].map(([x, y], index) => (
        <circle key={x} cx={x} cy={y} r={4} fill="#f2994a" className="animation-twinkle" style={step(index)} />
      ))}
      <path d="M50 27a16 16 0 0 1 9 29v5H41v-5a16 16 0 0 1 9-29z" fill="#ffc52e" />
      <path d="M42 64h16v4H42zM45 70h10v3H45z" fill="currentColor" />
    </>
  ),
}

/** The door to the guardian's settings. */
export const DoorPicture = () => (
  <svg width={132} height={168} viewBox="0 0 132 168" role="img" aria-label="door">
    <path fill="#8a5327" d="M6 168V66Q6 4 66 4Q126 4 126 66V168Z" />
    <path fill="#c98445" d="M18 168V68Q18 16 66 16Q114 16 114 68V168Z" />
    <path fill="#b06f34" d="M47 18.500L50 18V168H47ZM82 18L85 18.500V168H82Z" />
    <path fill="#5f6f7c" d="M18 62H60V72H18ZM18 132H60V142H18Z" />
    <circle cx={90} cy={104} r={15} fill="#ffc52e" />
    <path fill="#5b3a00" d="M90 95A5.500 5.500 0 0 1 93 105L95 113H85L87 105A5.500 5.500 0 0 1 90 95Z" />
  </svg>
)
