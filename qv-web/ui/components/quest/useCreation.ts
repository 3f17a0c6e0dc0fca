import { useSingleCardByIdQuery, useSingleCardByURLQuery } from 'qv-core/graphql/card/generated/queries'
import { useQuestByIdQuery } from 'qv-core/graphql/quest/generated/queries'

interface CreationPlace {
  url?: string
  id?: string
  questId: string
}

/** A creation by its address or its id, and how far it has come on a quest. */
export function useCreation({ url = '', id = '', questId }: CreationPlace) {
  const byUrl = useSingleCardByURLQuery({ variables: { url }, skip: !url })
  const byId = useSingleCardByIdQuery({ variables: { _id: id }, skip: !id })
  const quest = useQuestByIdQuery({ variables: { _id: questId }, skip: !questId }).data?.getQuestById
  const { error, refetch } = url ? byUrl : byId
  const card = url ? byUrl.data?.cardByUrl : byId.data?.card
  const creation = card && quest?.creationsState?.find(({ creation }) => creation?._id === card._id)
  return { card, quest, creation, error, retry: refetch }
}
