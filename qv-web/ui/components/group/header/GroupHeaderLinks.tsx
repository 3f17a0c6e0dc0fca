import { useCurrentUser } from 'qv-core/client/currentUser'
import { getSessionToken } from 'qv-core/client/sessionToken'
import { getShareUrl } from 'qv-core/config/brandedConfig'
import { useTranslation } from 'react-i18next'
import { useNavigate } from 'react-router'
import { PeopleIcon, PreferencesIcon, ShareIcon } from '../../../dsc/icons'
import { DropdownMenu } from '../../../dsc/menu/DropdownMenu'
import { MODAL_CLOSE_DELAY } from '../../../dsc/overlay/ModalStackProvider'
import { useModal } from '../../../dsc/overlay/useModal'
import { CountryFlag } from '../../generic/countries'
import { useShareHelper } from '../../generic/useShareHelper'
import { canPurchase, requiresParentPurchase } from '../actions/groupDashboardHelpers'
import type { DashboardActions } from '../dashboard/dashboardActions'
import { type DashboardGroup, type Group, isEventGroup, isNetworkRoot } from '../group'
import { GroupDashboardPlusMenu } from './GroupDashboardPlusMenu'
import './GroupHeaderLinks.css'
import { GroupSubscriptionButton } from './GroupSubscriptionButton'
import { HeaderButton } from './HeaderButton'
import { LoginSignupLinks } from './LoginSignupLinks'
import { MainAction } from './MainAction'
import { memberNoun } from './memberNoun'
import { useGroupDashboardMenu } from './useGroupDashboardMenu'
import { useUrlModal } from './useUrlModal'

interface GroupHeaderLinksProps {
  group: Group
  dashboardGroup?: DashboardGroup
  actions: DashboardActions
  inModal: boolean
}

/** The buttons and the menu in a group's header. */
export function GroupHeaderLinks({ group, dashboardGroup, actions, inModal }: GroupHeaderLinksProps) {
  const { t } = useTranslation()
  const { currentUser } = useCurrentUser()
  const { handleShareLink } = useShareHelper()
  const menu = useGroupDashboardMenu(group, dashboardGroup, actions)
  useUrlModal(group)
  const isEvent = isEventGroup(group)
  const isAdmin = Boolean(group.currentUserIsAdmin)
  const sellsMembership = canPurchase(group) || requiresParentPurchase(group)

  return (
    <>
      <div className="group-header-links">
        <CountryFlag countryCode={group.profile?.country} customClass="group-header-flag" />
        <MainAction group={group} dashboardGroup={dashboardGroup} />
        {/* Non-members don't get the member count of a secret group. */}
        {group.totalMembers != null && (isAdmin || !isNetworkRoot(group)) && <MembersButton group={group} inModal={inModal} />}
        {isAdmin && !isEvent && (
          <GroupDashboardPlusMenu
            group={group.channelsBook ? group : (dashboardGroup ?? group)}
            actions={actions}
            className="group-header-button icon"
          />
        )}
        <div className="group-header-links-end">
          {sellsMembership && dashboardGroup && <GroupSubscriptionButton dashboardGroup={dashboardGroup} />}
          {isEvent && (
            <HeaderButton
              className="icon"
              aria-label={t('common:global.verbs.share', 'Share')}
              icon={<ShareIcon />}
              onClick={() => handleShareLink(getShareUrl(`/g/${group._id}`), '', '', 'Event dashboard link copied to clipboard.')}
            />
          )}
          {menu.length > 0 && (
            <DropdownMenu
              menuList={menu}
              buttonClass="group-header-button icon"
              ariaLabel={t('common:imports.qvWeb.ui.components.group.topRightMenu.label', 'Group menu')}
              menuXOffsetOverride={-75}
              menuYOffsetOverride={6}
            >
              <PreferencesIcon />
            </DropdownMenu>
          )}
        </div>
      </div>
      {/* With a session token, the user is logged in but not loaded yet. */}
      {!currentUser && getSessionToken() === null && <LoginSignupLinks groupId={group._id} />}
    </>
  )
}

function MembersButton({ group, inModal }: Pick<GroupHeaderLinksProps, 'group' | 'inModal'>) {
  const { t } = useTranslation()
  const navigate = useNavigate()
  const { closeModal } = useModal()
  const count = group.totalMembers || 0

  function showMembers() {
    const show = () => navigate(`/g/${group._id}/members`)
    if (!inModal) return show()
    closeModal()
    setTimeout(show, MODAL_CLOSE_DELAY)
  }
  return (
    <HeaderButton icon={<PeopleIcon />} aria-label={`${count} ${memberNoun(group, t)}`} onClick={showMembers}>
      <span>
        {count || '-'} <span className="group-header-noun">{memberNoun(group, t)}</span>
      </span>
    </HeaderButton>
  )
}
