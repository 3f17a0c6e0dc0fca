import type { MessageFragmentOmitThreadFragment } from 'qv-core/graphql/message/generated/fragments'
import type { MenuItem } from '../../../dsc/menu/menuItem'
import { CARD_IMAGE } from '../../card/cardTypes'

export type MessageAction = 'Share' | 'Download' | 'Edit' | 'Delete' | 'Flag'

const ICONS: Partial<Record<MessageAction, string>> = { Download: 'Duplicate', Flag: 'Report' }

export function getMessageActions(message: MessageFragmentOmitThreadFragment, userId: string | undefined): MessageAction[] {
  const isOwn = message.author?._id === userId
  const actions: Record<MessageAction, boolean> = {
    Share: true,
    Download: message.attachment?.type === CARD_IMAGE,
    Edit: isOwn,
    Delete: isOwn,
    Flag: !isOwn && !message.userReportedViolations?.length,
  }
  return (Object.keys(actions) as MessageAction[]).filter((action) => actions[action])
}

export const toMenuItem = (title: MessageAction, onClick: () => void): MenuItem => ({
  id: title,
  title,
  iconKey: ICONS[title] ?? title,
  onClick,
})
