import { useFollowCardMutation } from 'qv-core/graphql/card/generated/mutations'
import { useAction } from '../generic/useAction'

export function useFollowCard({ _id, url }: { _id: string; url?: string | null }) {
  const [followCard] = useFollowCardMutation()

  const [change] = useAction((unFollow?: true) =>
    followCard({
      variables: { url: url ?? '', unFollow },
      update: (cache) => cache.modify({ id: `ContentCard:${_id}`, fields: { loggedInUserFollows: () => !unFollow } }),
    }),
  )
  return { follow: () => change(), unfollow: () => change(true) }
}
