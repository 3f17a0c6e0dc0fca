import { useCurrentUser } from 'qv-core/client/currentUser'
import { NewsfeedFilter } from 'qv-core/graphql/generated/schemaTypes'
import { useUpdateUserMutation } from 'qv-core/graphql/user/generated/mutations'
import { logger } from 'qv-core/services/logger'
import { useEffect, useEffectEvent, useState } from 'react'
import { useParams } from 'react-router'

const log = logger('HomePage')

const { ForYou, Recent } = NewsfeedFilter

/** The current newsfeed: the one in the URL, or otherwise the user's last choice. It is saved for the next visit. */
export function useNewsfeedFilter() {
  const { filter: urlFilter } = useParams()
  const { currentUser } = useCurrentUser()
  const [updateUser] = useUpdateUserMutation()
  const [chosen, setChosen] = useState<NewsfeedFilter>()
  const stored = currentUser?.profile?.newsfeedFilter ?? ForYou
  const filter = chosen ?? ((urlFilter ?? stored) === Recent ? Recent : ForYou)

  const userId = currentUser?._id
  const store = useEffectEvent((_id: string) => {
    if (stored !== filter) updateUser({ variables: { _id, newsfeedFilter: filter } }).catch((error) => log.error(error))
  })
  // biome-ignore lint/correctness/useExhaustiveDependencies: saves every choice
  useEffect(() => {
    if (userId) store(userId)
  }, [userId, filter])

  const isForYou = filter === ForYou
  return { isForYou, toggleFilter: () => setChosen(isForYou ? Recent : ForYou) }
}
