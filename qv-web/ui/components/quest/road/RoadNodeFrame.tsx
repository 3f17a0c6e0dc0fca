import type { ReactNode } from 'react'
import { Avatar } from '../../../dsc/image/Avatar'
import { Picture } from '../../../dsc/image/Picture'
import './Road.css'
import { getNodeClass, getNodeStyle, type NodeLook } from './roadLook'
import { getNodeCard, type NodeDisplayInfo, type RoadNode } from './roadNodes'

const CIRCLE_WIDTHS = [160, 320, 640]

interface RoadNodeFrameProps {
  node: RoadNode
  info: NodeDisplayInfo
  look?: NodeLook | null
  className?: string
  onOpen(): void
  /** Shown beside the circle. */
  children?: ReactNode
}

/** A stop of a road: its circle on the line, and the landscape around it. */
export function RoadNodeFrame({ node, info, look, className = '', onOpen, children }: RoadNodeFrameProps) {
  const kind = getNodeCard(node)?.type ?? ''
  return (
    <li className={`${getNodeClass(look)} ${className}`.trimEnd()} style={getNodeStyle(look)}>
      <button type="button" className={`node-button ${kind}`.trimEnd()} aria-label={info.customTitle} onClick={onOpen}>
        {info.customPicture ? (
          <Picture url={info.customPicture} disableLink resolutions={CIRCLE_WIDTHS} maxWidth={140} />
        ) : (
          <Avatar name={info.title} />
        )}
      </button>
      {children}
      {node.backgroundImage ? <Picture url={node.backgroundImage} className="bg" disableLink /> : <div className="bg-spacer" />}
    </li>
  )
}
