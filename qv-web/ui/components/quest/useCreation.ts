import { useSingleCardByIdQuery, useSingleCardByURLQuery } from 'qv-core/graphql/card/generated/queries'
import { useQuestByIdQuery } from 'qv-core/graphql/quest/generated/queries'

interface CreationLocation {
  url?: string
  id?: string
  questId: string
}

/** A creation by URL or id, with the user's progress on it and on its course during a quest. */
export function useCreation({ url = '', id = '', questId }: CreationLocation) {
  const byUrl = useSingleCardByURLQuery({ variables: { url }, skip: !url })
  const byId = useSingleCardByIdQuery({ variables: { _id: id }, skip: !id })
  const quest = useQuestByIdQuery({ variables: { _id: questId }, skip: !questId }).data?.getQuestById
  const { error, refetch } = url ? byUrl : byId
  const card = url ? byUrl.data?.cardByUrl : byId.data?.card
  const creation = card && quest?.creationsState?.find(({ creation }) => creation?._id === card._id)
  const courseId = card?.creationItems?.course?._id
  const course = quest?.coursesState?.all?.results?.find((each) => each.courseId === courseId && each.creationId === card?._id)
  return { card, quest, creation, courseState: course?.currentState, error, retry: refetch }
}
