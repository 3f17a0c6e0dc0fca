import type { CSSProperties } from 'react'
import './HeroAvatar.css'
import { AVATAR_COMPONENTS } from './heroDesigns'
import { getCheekColor } from './heroes'
import { EMBLEMS, GEARS, HAIR_STYLES } from './heroParts'

interface HeroAvatarProps {
  avatar: string
  colors?: { skinTone?: string }
  className?: string
}

/** A player's character from head to foot. Falls back to "speedy" for an unknown one. */
export function HeroAvatar({ avatar, colors: { skinTone = '#C36A3B' } = {}, className = '' }: HeroAvatarProps) {
  const design = Object.hasOwn(AVATAR_COMPONENTS, avatar) ? AVATAR_COMPONENTS[avatar] : AVATAR_COMPONENTS.speedy
  const { gear, emblem, hasCape, hairColor, clothing } = design
  const hair = design.hair && HAIR_STYLES[design.hair]
  const style = {
    '--skin-tone': skinTone,
    '--cheek-color': getCheekColor(skinTone),
    '--hair-color': hairColor,
    '--clothing-1': clothing[0],
    '--clothing-2': clothing[1],
    '--clothing-3': clothing[2],
  } as CSSProperties
  return (
    <svg viewBox="0 -8 120 172" className={`hero-avatar ${className}`.trimEnd()} style={style} aria-hidden="true">
      {hasCape && (
        <path className="clothing-3" d="M42 86Q14 112 12 146Q26 140 36 147Q48 140 60 147Q72 140 84 147Q94 140 108 146Q106 112 78 86Z" />
      )}
      {hair?.back}
      <Body />
      <path className="clothing-2" d={EMBLEMS[emblem]} />
      <Head />
      {hair?.front}
      {gear && GEARS[gear]}
      <Eyes />
    </svg>
  )
}

const Body = () => (
  <>
    <rect className="clothing-1" x={24} y={86} width={15} height={36} rx={7.5} transform="rotate(16 32 88)" />
    <rect className="clothing-1" x={81} y={86} width={15} height={36} rx={7.5} transform="rotate(-16 88 88)" />
    <circle className="skin-tone" cx={23} cy={121} r={8} />
    <circle className="skin-tone" cx={97} cy={121} r={8} />
    <rect className="clothing-1" x={41} y={116} width={17} height={36} rx={6} />
    <rect className="clothing-1" x={62} y={116} width={17} height={36} rx={6} />
    <path className="clothing-2" d="M41 142H58V158H38Q34 158 35 153Q36 148 41 147Z" />
    <path className="clothing-2" d="M79 142H62V158H82Q86 158 85 153Q84 148 79 147Z" />
    <path className="clothing-1" d="M38 86Q60 76 82 86L81 124Q60 132 39 124Z" />
    <path className="clothing-2" d="M39 116Q60 123 81 116V124Q60 132 39 124Z" />
    <rect className="clothing-3" x={54} y={117} width={12} height={11} rx={4} />
  </>
)

const Head = () => (
  <>
    <circle className="skin-tone" cx={26} cy={57} r={7} />
    <circle className="skin-tone" cx={94} cy={57} r={7} />
    <ellipse className="skin-tone" cx={60} cy={53} rx={34} ry={33} />
    <ellipse className="cheek-color" cx={39} cy={69} rx={6} ry={4.5} />
    <ellipse className="cheek-color" cx={81} cy={69} rx={6} ry={4.5} />
    <path className="outline" d="M50 70Q60 74 70 70Q68 81 60 81Q52 81 50 70Z" />
  </>
)

const Eyes = () =>
  [46, 74].map((x) => (
    <g key={x}>
      <ellipse fill="white" cx={x} cy={55} rx={7.5} ry={8.5} />
      <ellipse className="eye-color" cx={x} cy={56} rx={4.2} ry={5.4} />
      <circle fill="white" cx={x + 1.6} cy={53.6} r={1.6} />
    </g>
  ))
