import { ConnectionAction } from 'qv-core/graphql/generated/schemaTypes'
import { useFollowUserMutation, useUpdateConnectionMutation } from 'qv-core/graphql/user/generated/mutations'
import { UserPageSimple } from 'qv-core/graphql/user/generated/queries'
import { useTranslation } from 'react-i18next'
import { useAction } from '../generic/useAction'
import { getConnectAction, type SocialPerson } from './connectAction'

/** The texts and actions of the buttons beside a person. */
export function useProfileHeaderActions({ _id }: Pick<SocialPerson, '_id'>) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.profile.profileHeader' })
  const [updateConnection] = useUpdateConnectionMutation()
  const [followUser] = useFollowUserMutation()

  const [connect, connecting] = useAction((person: SocialPerson, action: ConnectionAction) =>
    updateConnection({ variables: { userId: person._id, action } }),
  )
  const [disconnect] = useAction(connect, { confirm: 'Are you sure you want to disconnect?', confirmLabel: 'Disconnect' })
  const [follow, following] = useAction((person: SocialPerson, unFollow: boolean) =>
    followUser({
      variables: { _id: person._id, unFollow },
      update: (cache) =>
        cache.updateQuery({ query: UserPageSimple, variables: { _id } }, (data) => {
          const viewer = data?.userPage?.loggedInUser
          if (!viewer?.profile) return
          const loggedInUser = { ...viewer, profile: { ...viewer.profile, isFollowingUser: !unFollow } }
          return { userPage: { ...data!.userPage!, loggedInUser } }
        }),
    }),
  )

  const texts = {
    requestConnection: () => t('connections.connect', 'Connect'),
    acceptConnection: () => t('connections.accept', 'Accept'),
    cancelRequestConnection: () => t('connections.cancel', 'Cancel request'),
    disconnect: () => t('connections.connected', 'Connected'),
  }

  return {
    userFollowLoading: following.isRunning,
    userConnectLoading: connecting.isRunning,
    getConnectActionText(person: SocialPerson) {
      const action = getConnectAction(person)
      return action && texts[action]()
    },
    handleConnectClick(person: SocialPerson) {
      const action = getConnectAction(person) ?? ConnectionAction.RequestConnection
      const change = action === ConnectionAction.Disconnect ? disconnect : connect
      change(person, action)
    },
    handleFollowClick: follow,
  }
}
