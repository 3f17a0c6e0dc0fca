import { useApolloClient } from '@apollo/client/react'
import { useDeleteGroupMutation } from 'qv-core/graphql/user/generated/mutations'
import { logger } from 'qv-core/services/logger'
import { use } from 'react'
import { useTranslation } from 'react-i18next'
import { useNavigate } from 'react-router'
import { ToastContext } from '../../dsc/toast/ToastProvider'
import { useAction } from '../generic/useAction'
import type { Group } from './group'

const log = logger('useDeleteGroup')

/** Asks for confirmation, deletes the group and opens the home page. */
export function useDeleteGroup({ _id, profile, ticketsSold }: Pick<Group, '_id' | 'profile' | 'ticketsSold'>) {
  const { t } = useTranslation()
  const client = useApolloClient()
  const navigate = useNavigate()
  const { showToast } = use(ToastContext)
  const [deleteGroup] = useDeleteGroupMutation()
  const name = profile?.full_name
  const question = t('common:imports.qvWeb.ui.components.group.updateGroupForm.delete_confirmation', {
    defaultValue: "Delete {{name}} for everyone? This can't be undone.",
    name,
  })
  const ticketWarning = t('common:imports.qvWeb.ui.components.group.updateGroupForm.delete_with_tickets', {
    defaultValue: "Tickets sold: {{ticketsSold}}. The buyers will be told that it is cancelled, but they aren't refunded automatically.",
    ticketsSold,
  })
  const [remove] = useAction(
    async () => {
      await deleteGroup({ variables: { _id } })
      showToast(`${name} successfully deleted.`, null, 6000)
      navigate('/home')
      await client.resetStore().catch((error) => log.error(error))
    },
    {
      confirm: ticketsSold ? `${question} ${ticketWarning}` : question,
      confirmLabel: t('common:global.verbs.delete', 'Delete'),
      isDestructive: true,
    },
  )
  return remove
}
