import { useFollowCardMutation } from 'qv-core/graphql/card/generated/mutations'
import { useFailureToast } from '../generic/useFailureToast'

export function useFollowCard({ _id, url }: { _id: string; url?: string | null }) {
  const [followCard] = useFollowCardMutation()
  const sayFailure = useFailureToast()

  const change = (unFollow?: true) => () =>
    followCard({
      variables: { url: url ?? '', unFollow },
      update: (cache) => cache.modify({ id: `ContentCard:${_id}`, fields: { loggedInUserFollows: () => !unFollow } }),
    }).catch(sayFailure)
  return { follow: change(), unfollow: change(true) }
}
