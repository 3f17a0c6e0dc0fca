import { ConnectionAction } from 'qv-core/graphql/generated/schemaTypes'
import { useFollowUserMutation, useUpdateConnectionMutation } from 'qv-core/graphql/user/generated/mutations'
import { UserPageSimple } from 'qv-core/graphql/user/generated/queries'
import { useTranslation } from 'react-i18next'
import { useFailureToast } from '../generic/useFailureToast'
import { getConnectAction, type SocialPerson } from './connectAction'

/** What the buttons beside a person say and do. */
export function useProfileHeaderActions({ _id }: Pick<SocialPerson, '_id'>) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.profile.profileHeader' })
  const sayFailure = useFailureToast()
  const [updateConnection, { loading: userConnectLoading }] = useUpdateConnectionMutation()
  const [followUser, { loading: userFollowLoading }] = useFollowUserMutation()

  const texts = {
    requestConnection: t('connections.connect', 'Connect'),
    acceptConnection: t('connections.accept', 'Accept'),
    cancelRequestConnection: t('connections.cancel', 'Cancel request'),
    disconnect: t('connections.connected', 'Connected'),
  }

  return {
    userFollowLoading,
    userConnectLoading,
    getConnectActionText(person: SocialPerson) {
      const action = getConnectAction(person)
      return action && texts[action]
    },
    handleConnectClick(person: SocialPerson) {
      const action = getConnectAction(person) ?? ConnectionAction.RequestConnection
      if (action === ConnectionAction.Disconnect && !window.confirm('Are you sure you want to disconnect?')) return
      updateConnection({ variables: { userId: person._id, action } }).catch(sayFailure)
    },
    handleFollowClick(person: SocialPerson, unFollow: boolean) {
      followUser({
        variables: { _id: person._id, unFollow },
        update: (cache) =>
          cache.updateQuery({ query: UserPageSimple, variables: { _id } }, (data) => {
            const viewer = data?.userPage?.loggedInUser
            if (!viewer?.profile) return
            const loggedInUser = { ...viewer, profile: { ...viewer.profile, isFollowingUser: !unFollow } }
            return { userPage: { ...data!.userPage!, loggedInUser } }
          }),
      }).catch(sayFailure)
    },
  }
}
