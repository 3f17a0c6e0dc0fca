import { type UpdateRainbowRoadMutationVariables, useUpdateRainbowRoadMutation } from 'qv-core/graphql/card/generated/mutations'
import { useLoadingModal } from '../../generic/useLoadingModal'

/** Changes a road under a cover that says so, and closes what it was changed in. */
export function useRoadUpdate() {
  const showWhile = useLoadingModal()
  const [updateRoad] = useUpdateRainbowRoadMutation()
  return (message: string, variables: UpdateRainbowRoadMutationVariables) =>
    showWhile({
      message,
      options: { widen: true, addShadow: true },
      run: () => updateRoad({ variables }),
    })
}
