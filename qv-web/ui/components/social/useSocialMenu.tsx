import { useCurrentUser } from 'qv-core/client/currentUser'
import { useUpdateConnectionMutation } from 'qv-core/graphql/user/generated/mutations'
import { useTranslation } from 'react-i18next'
import { MobileQuickSelectMenu } from '../../dsc/menu/MobileQuickSelectMenu'
import { useModal } from '../../dsc/overlay/useModal'
import '../../dsc/select/SelectButton.css'
import { useErrorToast } from '../generic/useErrorToast'
import type { SocialPerson } from './connectAction'
import { buildSocialMenuItems, type SocialOperations } from './socialMenu'
import { useMessagePerson } from './useCreateNewMessage'
import { useReportPerson } from './useReportPerson'

/** Provides the menu entries for any person in a list. */
export function useSocialMenu() {
  const { t } = useTranslation()
  const { currentUser } = useCurrentUser()
  const { newModal } = useModal()
  const { messagePerson } = useMessagePerson()
  const report = useReportPerson()
  const showError = useErrorToast()
  const [updateConnection] = useUpdateConnectionMutation()

  const operations: SocialOperations = {
    message: messagePerson,
    report,
    updateConnection({ _id }, action, socialActionsAllowed) {
      const user = { __typename: 'User' as const, _id, socialActionsAllowed }
      updateConnection({ variables: { userId: _id, action }, optimisticResponse: { updateConnection: user } }).catch(showError)
    },
    openQuickMenu: (title, entries) =>
      newModal(
        <>
          <h3 className="select-list-title">{title}</h3>
          <MobileQuickSelectMenu menuList={entries} />
        </>,
        { className: 'no-min-height' },
      ),
  }
  return (person: SocialPerson) => (person._id === currentUser?._id ? [] : buildSocialMenuItems(person, operations, t))
}
