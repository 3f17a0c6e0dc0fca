import type { SVGProps } from 'react'

export interface IconProps extends Omit<SVGProps<SVGSVGElement>, 'd'> {
  size?: number | string
}

/** In rem, so that icons grow with the text. */
const lengthOf = (size: number | string) => (typeof size === 'number' ? `${size / 16}rem` : size)

/**
 * A line icon on a 24 by 24 grid, in the text's colour. Screen readers skip it, so the text beside it or the button around it must name it.
 * Icons that point sideways are mirrored in right-to-left languages.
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
