import { useCurrentUser } from 'qv-core/client/currentUser'
import { IS_QUEST_EDITION } from 'qv-core/config/appConfig'
import type { ReactNode } from 'react'
import { useTranslation } from 'react-i18next'
import { ButtonLink } from '../../dsc/button/Button'
import { PrivateWall } from '../generic/PrivateWall'

interface PrivateContentWallProps {
  card: { reference?: { groupSource?: { _id: string } | null } | null }
  /** Another way to get access, shown below the link to the group. */
  children?: ReactNode
}

/** Replaces content that the viewer has no access to, with a link to its group. */
export function PrivateContentWall({ card, children }: PrivateContentWallProps) {
  const { t } = useTranslation()
  const { currentUser } = useCurrentUser()
  const groupId = card.reference?.groupSource?._id
  // A post in somebody's personal feed belongs to no group.
  const text = groupId
    ? t('common:imports.qvWeb.ui.components.card.private_group_content', 'This belongs to a private group.')
    : t('common:imports.qvWeb.ui.components.card.private_content', 'This is private.')
  return (
    <PrivateWall text={text}>
      {currentUser && groupId && !IS_QUEST_EDITION && (
        <ButtonLink to={`/g/${groupId}`}>
          {t('common:imports.qvWeb.ui.components.community.view_group_dashboard', 'View the group')}
        </ButtonLink>
      )}
      {children}
    </PrivateWall>
  )
}
