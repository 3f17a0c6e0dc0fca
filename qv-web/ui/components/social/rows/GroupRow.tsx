import { useCurrentUser } from 'qv-core/client/currentUser'
import { compact } from 'qv-core/utilities/objects'
import { useTranslation } from 'react-i18next'
import { LockIcon } from '../../../dsc/icons'
import { useGroupActions } from '../../group/actions/useGroupActions'
import { type Group, isMemberOrAdmin, isPrivateGroup } from '../../group/group'
import type { RowOf } from '../CommunityListItem'
import { CommunityRow } from '../CommunityRow'
import { useOpenGroup } from '../useOpenGroup'
import { useQuickLinkItem } from '../useQuickLinkItem'

/** Members open the group's dashboard, others its page. */
export function GroupRow({ source, ...row }: RowOf<Group>) {
  const { t } = useTranslation()
  const { currentUser } = useCurrentUser()
  const { primaryActionAvailable, takeGroupActionForUser } = useGroupActions({ group: source })
  const getQuickLinkItem = useQuickLinkItem()
  const openGroup = useOpenGroup(source._id)
  const { full_name, short_bio, picture } = source.profile ?? {}
  const { label, action } = primaryActionAvailable
  const page = `/g/${source._id}`
  const isMember = currentUser && isMemberOrAdmin(source)

  const menu = compact([
    label && {
      id: 'take-group-action',
      title: label,
      onClick: () => currentUser && takeGroupActionForUser(currentUser._id, action),
    },
    {
      id: 'goto-group-profile',
      iconKey: 'View Group Profile',
      title: t('common:imports.qvWeb.ui.components.community.view_group_dashboard', 'View the group'),
      to: page,
    },
  ])
  return (
    <CommunityRow
      {...row}
      name={full_name}
      picture={source.shelf?.media?.icon || picture}
      mark={
        isPrivateGroup(source) && (
          <span role="img" aria-label="Private group" title="Private group">
            <LockIcon size={14} />
          </span>
        )
      }
      to={isMember ? undefined : page}
      onPress={isMember ? openGroup : undefined}
      isFollowed={row.connected}
      menu={[...menu, ...getQuickLinkItem(source)]}
    >
      {short_bio && <p dir="auto">{short_bio}</p>}
    </CommunityRow>
  )
}
