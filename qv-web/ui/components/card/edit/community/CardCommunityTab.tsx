import { useCurrentUser } from 'qv-core/client/currentUser'
import { useTranslation } from 'react-i18next'
import { EditScreenItem, EditScreenSheet } from '../../../editing/EditScreenItem'
import { GroupSummaryCard } from '../../../group/GroupSummaryCard'
import { CARD_BOOK, CARD_CHAPTER, CARD_SHELF } from '../../cardTypes'
import { cardTypeText, formText } from '../texts'
import { useCardEdit } from '../useCardEdit'
import { MemberManagementContainer } from './MemberManagementContainer'
import { SendAdminNotificationContainer } from './SendAdminNotificationContainer'

const KINDS = {
  [CARD_SHELF]: formText('community.resource_library'),
  [CARD_BOOK]: cardTypeText('collection'),
  [CARD_CHAPTER]: cardTypeText('channel'),
}

interface CardCommunityTabProps {
  showAdminAnnouncement?: boolean
  showCustomRoles?: boolean
}

/** Manages the members of a card. Changes are saved immediately. */
export function CardCommunityTab({ showAdminAnnouncement, showCustomRoles }: CardCommunityTabProps) {
  const { t } = useTranslation()
  const { card } = useCardEdit()
  const { currentUser } = useCurrentUser()
  const { author, type } = card
  const cardType = KINDS[type as keyof typeof KINDS]?.(t) ?? type
  const url = card.url ?? ''
  // Only group admins and super admins may send announcements, not everybody who manages the card.
  const group = card.reference?.groupSource
  const canAnnounce = group ? group.currentUserIsAdmin : currentUser?.isUserSuperAdmin
  return (
    <EditScreenSheet>
      {author?.type === 'group' && (
        <EditScreenItem
          title={t('common:imports.qvWeb.ui.components.card.darkForms.community.group_managed_title', {
            defaultValue: '{{cardType}} of a group',
            cardType,
          })}
          subtitle={formText('community.all_group_owners_admin')(t)}
        >
          <GroupSummaryCard group={author} />
        </EditScreenItem>
      )}
      {showAdminAnnouncement && canAnnounce && (
        <EditScreenItem title={formText('community.send_announcement')(t)}>
          <SendAdminNotificationContainer cardUrl={url} />
        </EditScreenItem>
      )}
      <EditScreenItem title="Admins">
        <MemberManagementContainer
          url={url}
          customRoleOptions={card.library_settings?.customRoles ?? []}
          showCustomRoles={showCustomRoles}
        />
      </EditScreenItem>
    </EditScreenSheet>
  )
}
