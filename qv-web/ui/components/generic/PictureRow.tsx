import type { ReactNode } from 'react'
import { Picture } from '../../dsc/image/Picture'
import './PictureRow.css'

interface PictureRowProps {
  picture?: string | null
  title?: string | null
  text?: string | null
  /** What can be done with it. */
  children: ReactNode
}

/** Something with its picture, in a list from which it is taken or put away. */
export const PictureRow = ({ picture, title, text, children }: PictureRowProps) => (
  <div className="picture-row">
    <Picture disableLink url={picture} resolutions={[100, 200, 300]} maxWidth={80} />
    <div>
      <strong>{title}</strong>
      {text && <p>{text}</p>}
    </div>
    {children}
  </div>
)
