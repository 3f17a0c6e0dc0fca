import { useEffect, useRef, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { IconButton } from '../../dsc/button/IconButton'
import { MoreIcon } from '../../dsc/icons'
import { CardTypeIcon } from '../card/CardTypeIcon'
import { buildCardInput } from './cardInput'
import { getTypeLabel, offeredTypes } from './postTypes'
import { TYPES_PANEL, useNewPost } from './useNewPost'

const ICON_WIDTH = 40

/** Buttons for types of posts and attachments, as many as fit. */
export function PostTypeIconRow() {
  const { t } = useTranslation()
  const { types, state, change, chooseType } = useNewPost()
  const row = useRef<HTMLDivElement>(null)
  const [maxIcons, setMaxIcons] = useState(0)
  useEffect(() => {
    const observer = new ResizeObserver(([{ contentRect }]) => setMaxIcons(Math.floor(contentRect.width / ICON_WIDTH)))
    observer.observe(row.current!)
    return () => observer.disconnect()
  }, [])

  const offered = offeredTypes(types)
  const shown = offered.length > maxIcons ? offered.slice(0, Math.max(maxIcons - 1, 0)) : offered
  const open = state.linkField?.type ?? buildCardInput(state).type
  return (
    <div ref={row} className="post-type-icons">
      {shown.map((type) => (
        <IconButton key={type} label={getTypeLabel(type, t)} aria-pressed={type === open} onClick={() => chooseType(type)}>
          <CardTypeIcon type={type} size={20} />
        </IconButton>
      ))}
      {shown.length < offered.length && (
        <IconButton label={t('common:all_post_types', 'Everything you can post')} onClick={() => change({ panel: TYPES_PANEL })}>
          <MoreIcon />
        </IconButton>
      )}
    </div>
  )
}
