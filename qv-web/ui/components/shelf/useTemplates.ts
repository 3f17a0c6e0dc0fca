import { useCurrentUser } from 'qv-core/client/currentUser'
import { useGetTemplatesAvailableToUserQuery } from 'qv-core/graphql/card/generated/queries'

/** The books or chapters that the user can choose as templates. */
export function useTemplates(type?: 'chapter') {
  const { currentUser } = useCurrentUser()
  const { data, error, refetch } = useGetTemplatesAvailableToUserQuery({
    variables: { type },
    skip: !currentUser,
  })
  return { templates: data?.getTemplatesAvailableToUser?.results, error, refetch }
}
