interface TamberlyFrameProps {
  size?: string | number
  className?: string
  color?: string
}

/** A border with a slightly tilted window, stretched to the size of its container. */
export const TamberlyFrame = ({ size = '100%', className = '', color = 'white' }: TamberlyFrameProps) => (
  <svg viewBox="0 0 374 812" width={size} height={size} preserveAspectRatio="none" aria-hidden="true" className={className}>
    <path
      fill={color}
      fillOpacity={0.2}
      fillRule="evenodd"
      d="M0 0h374v812H0zM16 96C18 46 48 20 96 18l186-6c50-2 76 24 77 74l4 616c0 54-26 84-78 88l-192 8c-50 2-78-26-78-78z"
    />
  </svg>
)
