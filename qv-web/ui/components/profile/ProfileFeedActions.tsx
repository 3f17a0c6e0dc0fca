import type { CurrentUser } from 'qv-core/client/currentUser'
import { ConnectionAction, SocialAction, UserType } from 'qv-core/graphql/generated/schemaTypes'
import type { UserFragment } from 'qv-core/graphql/user/generated/fragments'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { ChatIcon, CheckmarkIcon, MoreIcon, PersonAddIcon } from '../../dsc/icons'
import { DropdownMenu } from '../../dsc/menu/DropdownMenu'
import { HeaderButton } from '../group/header/HeaderButton'
import { getConnectAction } from '../social/connectAction'
import { useMessagePerson } from '../social/useCreateNewMessage'
import { useOpenGroup } from '../social/useOpenGroup'
import { useProfileHeaderActions } from '../social/useProfileHeaderActions'
import { useProfileMenu } from './useProfileMenu'

interface PersonProps {
  person: UserFragment
}

/** Actions on another person's profile. */
export function ProfileFeedActions({ person, viewer }: PersonProps & { viewer: CurrentUser }) {
  const { t } = useTranslation()
  const menu = useProfileMenu(person, viewer)
  if (person.type === UserType.Group) return <ViewGroupDashboardButton groupId={person._id} />
  return (
    <>
      <ProfileConnectButton person={person} />
      {person.socialActionsAllowed?.includes(SocialAction.Message) && <MessageUserButton person={person} />}
      <DropdownMenu
        menuList={menu}
        buttonClass="group-header-button icon"
        ariaLabel={t('common:imports.qvWeb.ui.dsc.menu.DropdownMenu.label', 'Menu')}
        menuXOffsetOverride={-75}
        menuYOffsetOverride={6}
      >
        <MoreIcon />
      </DropdownMenu>
    </>
  )
}

function ProfileConnectButton({ person }: PersonProps) {
  const [isHovered, setIsHovered] = useState(false)
  const { getConnectActionText, handleConnectClick, userConnectLoading } = useProfileHeaderActions(person)
  const text = getConnectActionText(person)
  if (!text) return null
  const isConnected = getConnectAction(person) === ConnectionAction.Disconnect
  function press() {
    // Show the new state first, not the hover text.
    setIsHovered(false)
    handleConnectClick(person)
  }
  return (
    <HeaderButton
      isMain={!isConnected}
      icon={isConnected ? <CheckmarkIcon /> : <PersonAddIcon />}
      disabled={userConnectLoading}
      onClick={press}
      onPointerEnter={() => setIsHovered(true)}
      onPointerLeave={() => setIsHovered(false)}
    >
      {isConnected && isHovered ? 'Disconnect' : text}
    </HeaderButton>
  )
}

function MessageUserButton({ person }: PersonProps) {
  const { t } = useTranslation()
  const { messagePerson, loading } = useMessagePerson()
  return (
    <HeaderButton icon={<ChatIcon />} disabled={loading} onClick={() => messagePerson(person)}>
      {t('common:imports.qvWeb.ui.components.community.message', 'Message')}
    </HeaderButton>
  )
}

function ViewGroupDashboardButton({ groupId }: { groupId: string }) {
  const { t } = useTranslation()
  return (
    <HeaderButton isMain onClick={useOpenGroup(groupId)}>
      {t('common:imports.qvWeb.ui.components.community.view_group_dashboard', 'View the group')}
    </HeaderButton>
  )
}
