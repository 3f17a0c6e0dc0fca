import type { UserFragment } from 'qv-core/graphql/user/generated/fragments'
import { useTranslation } from 'react-i18next'
import type { RowOf } from '../CommunityListItem'
import { CommunityRow } from '../CommunityRow'
import { isConnectedOrFollowing } from '../connectAction'
import { useQuickLinkItem } from '../useQuickLinkItem'
import { useSocialMenu } from '../useSocialMenu'

export function PersonRow({ source, ...row }: RowOf<UserFragment>) {
  const { t } = useTranslation()
  const getSocialMenu = useSocialMenu()
  const getQuickLinkItem = useQuickLinkItem()
  const { full_name, short_bio, picture } = source.profile ?? {}
  const to = `/u/${source._id}`
  const viewProfile = {
    id: 'goto-profile',
    iconKey: 'member',
    title: t('common:imports.qvWeb.ui.components.community.view_profile', 'View profile'),
    to,
  }
  return (
    <CommunityRow
      {...row}
      isPerson
      name={full_name}
      picture={picture}
      to={to}
      isFollowed={isConnectedOrFollowing(source)}
      menu={[viewProfile, ...getSocialMenu(source), ...getQuickLinkItem(source)]}
    >
      {short_bio && <p dir="auto">{short_bio}</p>}
    </CommunityRow>
  )
}
