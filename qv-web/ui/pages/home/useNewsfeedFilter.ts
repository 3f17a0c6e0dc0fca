import { useCurrentUser } from 'qv-core/client/currentUser'
import { NewsfeedFilter } from 'qv-core/graphql/generated/schemaTypes'
import { useUpdateUserMutation } from 'qv-core/graphql/user/generated/mutations'
import { logger } from 'qv-core/services/logger'
import { useEffect, useEffectEvent, useState } from 'react'
import { useParams } from 'react-router'

const log = logger('HomePage')

const { ForYou, Recent } = NewsfeedFilter

/** Which newsfeed is shown: the one that was chosen last, unless the address names one. The next visit begins with it. */
export function useNewsfeedFilter() {
  const { filter: addressed } = useParams()
  const { currentUser } = useCurrentUser()
  const [updateUser] = useUpdateUserMutation()
  const [chosen, setChosen] = useState<NewsfeedFilter>()
  const stored = currentUser?.profile?.newsfeedFilter ?? ForYou
  const filter = chosen ?? ((addressed ?? stored) === Recent ? Recent : ForYou)

  const userId = currentUser?._id
  const store = useEffectEvent((_id: string) => {
    if (stored !== filter) updateUser({ variables: { _id, newsfeedFilter: filter } }).catch((error) => log.error(error))
  })
  // biome-ignore lint/correctness/useExhaustiveDependencies: every choice is stored
  useEffect(() => {
    if (userId) store(userId)
  }, [userId, filter])

  const isForYou = filter === ForYou
  return { isForYou, toggleFilter: () => setChosen(isForYou ? Recent : ForYou) }
}
