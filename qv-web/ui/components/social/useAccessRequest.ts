import { useRequestAccessToCardMutation } from 'qv-core/graphql/card/generated/mutations'
import { Role } from 'qv-core/graphql/generated/schemaTypes'
import { use } from 'react'
import { useTranslation } from 'react-i18next'
import { ToastContext } from '../../dsc/toast/ToastProvider'
import { useAction } from '../generic/useAction'

/** Asks a card's admins for a role, with a message. */
export function useAccessRequest({ url }: { url?: string | null }) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.community' })
  const { showToast } = use(ToastContext)
  const [requestAccess] = useRequestAccessToCardMutation()
  const [request] = useAction(async (role: Role, message: string) => {
    await requestAccess({ variables: { cardUrl: url ?? '', role, message } })
    showToast(t('request_sent', 'Your request has been sent.'), null, 5000)
  })
  return (role: Role) => {
    const message = window.prompt(
      role === Role.Admin
        ? t('admin_request_message_prompt', 'Why would you like to be an administrator?')
        : t('request_message_prompt', 'Why would you like to join?'),
    )
    if (message !== null) request(role, message)
  }
}
