import type { ReactNode } from 'react'
import { Lock } from '../../dsc/icons'
import './PrivateWall.css'

interface PrivateWallProps {
  text: string
  /** The way in, when there is one. */
  children?: ReactNode
}

/** Stands where somebody may not look. */
export const PrivateWall = ({ text, children }: PrivateWallProps) => (
  <section className="private-content-wall">
    <div className="lock-image">
      <Lock />
    </div>
    <p className="lock-desc">{text}</p>
    {children}
  </section>
)
