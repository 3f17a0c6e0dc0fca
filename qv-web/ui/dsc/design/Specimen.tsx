import type { ReactNode } from 'react'
import './Specimen.css'

/** A row of components with a caption. */
export const Specimens = ({ title, children }: { title?: string; children: ReactNode }) => (
  <div className="specimens">
    {title && <h3>{title}</h3>}
    <div className="specimens-row">{children}</div>
  </div>
)

interface SpecimenProps {
  name: string
  /** Looks as if the component were hovered, pressed or focused. */
  state?: 'hovered' | 'pressed' | 'focused'
  wide?: boolean
  children: ReactNode
}

/** One component with the name of its state. */
export const Specimen = ({ name, state, wide = false, children }: SpecimenProps) => (
  <figure className={`specimen ${wide ? 'specimen-wide' : ''} ${state ? `show-${state}` : ''}`}>
    {children}
    <figcaption>{name}</figcaption>
  </figure>
)
