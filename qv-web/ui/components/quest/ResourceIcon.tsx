import type { SkillResource } from 'qv-core/graphql/generated/schemaTypes'
import type { CSSProperties } from 'react'
import { CheckmarkIcon } from '../../dsc/icons'
import './ResourceIcon.css'
import { SKILL_RESOURCES } from './skillResources'

interface ResourceIconProps {
  type: SkillResource
  /** The resource was earned. */
  checked?: boolean
  quantity?: number
  className?: string
  /** The background until the resource is earned. */
  color?: string
  size?: string
  hidePlus?: boolean
}

/** A skill resource on a round badge. */
export function ResourceIcon({ type, checked = false, quantity, className = '', color = '#BDBDBD', size, hidePlus }: ResourceIconProps) {
  const look = SKILL_RESOURCES[type]
  const style = { '--bg-color': checked ? look.color : color, width: size, height: size } as CSSProperties
  return (
    <span className={`resource-icon ${className}`.trimEnd()} style={style}>
      {checked && (
        <span className="resource-check">
          <CheckmarkIcon strokeWidth={3.5} />
        </span>
      )}
      <img src={look.picture} alt={look.adjective} />
      {quantity !== undefined && (
        <span className="resource-quantity">
          {!hidePlus && '+'}
          {quantity}
        </span>
      )}
    </span>
  )
}
