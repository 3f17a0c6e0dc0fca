import type { ReactNode } from 'react'
import './Specimen.css'

/** A row of pieces with a caption. */
export const Specimens = ({ title, children }: { title?: string; children: ReactNode }) => (
  <div className="specimens">
    {title && <h3>{title}</h3>}
    <div className="specimens-row">{children}</div>
  </div>
)

interface SpecimenProps {
  name: string
  /** As if the pointer or the keyboard were on it. */
  state?: 'hovered' | 'pressed' | 'focused'
  wide?: boolean
  children: ReactNode
}

/** One piece with the name of its state. */
export const Specimen = ({ name, state, wide = false, children }: SpecimenProps) => (
  <figure className={`specimen ${wide ? 'specimen-wide' : ''} ${state ? `show-${state}` : ''}`}>
    {children}
    <figcaption>{name}</figcaption>
  </figure>
)
