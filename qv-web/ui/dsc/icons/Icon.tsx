import type { SVGProps } from 'react'

export interface IconProps extends Omit<SVGProps<SVGSVGElement>, 'd'> {
  size?: number | string
}

/** Grows with the text. */
const lengthOf = (size: number | string) => (typeof size === 'number' ? `${size / 16}rem` : size)

/**
 * One line drawing on a grid of 24. It takes the text's colour; what stands beside it, or the button around it, names it. What points
 * sideways points the other way where people read from right to left.
 */
export function Icon({ d, size = 20, isMirroredInRtl, ...props }: IconProps & { d: string; isMirroredInRtl?: boolean }) {
  return (
    <svg
      viewBox="0 0 24 24"
      width={lengthOf(size)}
      height={lengthOf(size)}
      fill="none"
      stroke="currentColor"
      strokeWidth={1.8}
      strokeLinecap="round"
      strokeLinejoin="round"
      aria-hidden="true"
      focusable="false"
      data-sideways={isMirroredInRtl}
      {...props}
    >
      <path d={d} />
    </svg>
  )
}
