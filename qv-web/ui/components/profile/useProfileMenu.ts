import { useApolloClient } from '@apollo/client/react'
import type { CurrentUser } from 'qv-core/client/currentUser'
import type { UserFragment } from 'qv-core/graphql/user/generated/fragments'
import { useDeactivateAccountMutation, useReactivateAccountMutation } from 'qv-core/graphql/user/generated/mutations'
import { use } from 'react'
import { useTranslation } from 'react-i18next'
import { useNavigate } from 'react-router'
import type { MenuItem } from '../../dsc/menu/menuItem'
import { useConfirmation } from '../../dsc/overlay/useConfirmation'
import { ToastContext } from '../../dsc/toast/ToastProvider'
import { useAction } from '../generic/useAction'
import { useProfileHeaderActions } from '../social/useProfileHeaderActions'
import { useQuickLinkItem } from '../social/useQuickLinkItem'
import { useReportPerson } from '../social/useReportPerson'
import { buildProfileMenuItems } from './profileMenu'

export function useProfileMenu(person: UserFragment, viewer: CurrentUser): MenuItem[] {
  const { t } = useTranslation()
  const { handleFollowClick } = useProfileHeaderActions(person)
  const ask = useConfirmation()
  const report = useReportPerson()
  const accountActions = useDeactivation(person)
  const getQuickLinkItem = useQuickLinkItem()

  function flag() {
    const reason = window.prompt(
      t(
        'common:imports.qvWeb.ui.components.profile.profileContainer.flag.prompt',
        'What is wrong? Only the administrators will read this.',
      ),
    )
    if (reason === null) return
    ask(
      t(
        'common:imports.qvWeb.ui.components.profile.profileContainer.block.prompt',
        'Do you want to block this person as well? You will not see each other any more.',
      ),
      () => report(person, reason, true),
      () => report(person, reason, false),
      { confirm: t('common:block', 'Block'), cancel: t('common:only_report', 'Only report') },
    )
  }
  const operations = {
    follow: () => handleFollowClick(person, false),
    unfollow: () => handleFollowClick(person, true),
    flag,
    ...accountActions,
  }
  return [...buildProfileMenuItems(person, viewer, operations, t), ...getQuickLinkItem(person)]
}

/** Lets a super admin deactivate and reactivate an account. */
function useDeactivation({ _id, profile }: UserFragment) {
  const { t } = useTranslation('common', { keyPrefix: 'global' })
  const navigate = useNavigate()
  const { showToast } = use(ToastContext)
  const client = useApolloClient()
  const [deactivateAccount] = useDeactivateAccountMutation({ variables: { userId: _id } })
  const [reactivateAccount] = useReactivateAccountMutation({ variables: { userId: _id } })

  /** Clears the cache, because any list may contain the person's content. */
  async function finish() {
    await client.resetStore()
    showToast(t('verbs.success', 'Done'), null, 5000)
  }
  const [deactivate] = useAction(
    async () => {
      const { data } = await deactivateAccount()
      if (!data?.deactivateAccount) return
      await finish()
      navigate('/home')
    },
    {
      confirm: t('super_admin.deactivate_account_confirmation', {
        defaultValue:
          "Deactivate the account of {{name}}? They won't be able to log in, and nobody will see what they have written. You can still find the account by searching, and reactivate it from its menu.",
        name: profile?.full_name,
      }),
      confirmLabel: t('deactivate', 'Deactivate'),
    },
  )
  const [reactivate] = useAction(async () => {
    await reactivateAccount()
    await finish()
  })
  return { deactivate, reactivate }
}
