import type { ComponentType } from 'react'
import { BookIcon, CalendarIcon, ChatIcon, DocumentIcon, ImageIcon, LinkIcon, NewsIcon, VideoIcon } from '../../dsc/icons'
import type { IconProps } from '../../dsc/icons/Icon'
import { CARD_BLOG, CARD_EVENT, CARD_IMAGE, CARD_LINK, CARD_RESEARCH, CARD_TEXT, CARD_VIDEO } from './cardTypes'

const ICONS: Record<string, ComponentType<IconProps>> = {
  [CARD_LINK]: LinkIcon,
  [CARD_VIDEO]: VideoIcon,
  [CARD_BLOG]: NewsIcon,
  [CARD_EVENT]: CalendarIcon,
  [CARD_RESEARCH]: BookIcon,
  [CARD_IMAGE]: ImageIcon,
  [CARD_TEXT]: ChatIcon,
}

export function CardTypeIcon({ type }: { type: string | null | undefined }) {
  const TypeIcon = ICONS[type ?? ''] ?? DocumentIcon
  return <TypeIcon size={14} />
}
