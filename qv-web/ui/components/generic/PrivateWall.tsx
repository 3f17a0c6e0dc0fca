import type { ReactNode } from 'react'
import { Lock } from '../../dsc/icons'
import './PrivateWall.css'

interface PrivateWallProps {
  text: string
  /** A way to get access, if there is one. */
  children?: ReactNode
}

/** Replaces content that the viewer may not see. */
export const PrivateWall = ({ text, children }: PrivateWallProps) => (
  <section className="private-content-wall">
    <div className="lock-image">
      <Lock />
    </div>
    <p className="lock-desc">{text}</p>
    {children}
  </section>
)
