import { useCurrentUser } from 'qv-core/client/currentUser'
import { usageMetrics } from 'qv-core/services/metrics'
import { compact } from 'qv-core/utilities/objects'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { PlusIcon } from '../../dsc/icons'
import { DropdownMenu } from '../../dsc/menu/DropdownMenu'
import type { MenuItem } from '../../dsc/menu/menuItem'
import { Lightbox } from '../../dsc/overlay/Lightbox'
import { useModal } from '../../dsc/overlay/useModal'
import './PrimaryActionButton.css'
import { NewPostContainer } from '../composer/screens'
import { NewGroupTemplateForm } from '../group/screens'

const count = (entry: string) => usageMetrics.publishCount(`action-button-menu-${entry}`, 1)

/** Starts a new message, post or group. */
export default function PrimaryActionButton({ className = '' }: { className?: string }) {
  const { t: translate } = useTranslation()
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.navigation.navigationContainer.action_button' })
  const { currentUser } = useCurrentUser()
  const { newModal } = useModal()
  const [isComposerOpen, setIsComposerOpen] = useState(false)

  const menuList = compact<MenuItem | false | null | undefined>([
    {
      id: 'new-message',
      title: t('new_message', 'New message'),
      iconKey: 'Airplane',
      to: '/messages/new',
      onClick: () => count('new-message'),
    },
    currentUser?.personalUserfeed && {
      id: 'new-post',
      title: t('new_post', 'New post'),
      iconKey: 'Plus',
      onClick() {
        count('new-post')
        setIsComposerOpen(true)
      },
    },
    {
      id: 'join-group',
      title: translate('common:imports.qvWeb.ui.components.group.groupDashboard.join_group', 'Join a group'),
      iconKey: 'Groups',
      to: '/add-group',
      onClick: () => count('join-group'),
    },
    currentUser?.isUserSuperAdmin && {
      id: 'new-group',
      title: t('new_group', 'New group'),
      iconKey: 'Groups',
      onClick() {
        count('create-new-group')
        newModal(<NewGroupTemplateForm createSubgroup={false} />)
      },
      onClose: () => undefined,
    },
  ])

  return (
    <>
      <DropdownMenu
        menuList={menuList}
        buttonClass={`primary-action-button ${className}`}
        ariaLabel={t('label', 'Start something new')}
        menuYOffsetOverride={14}
        onClickCallback={() => usageMetrics.publishCount('action-button-open-menu', 1)}
      >
        <PlusIcon size={22} />
      </DropdownMenu>
      <Lightbox isMounted={isComposerOpen} close={() => setIsComposerOpen(false)}>
        {(close) => <NewPostContainer chapter={currentUser?.personalUserfeed} showConfirmation closeModal={close} />}
      </Lightbox>
    </>
  )
}
