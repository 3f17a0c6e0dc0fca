import { type UpdateRainbowRoadMutationVariables, useUpdateRainbowRoadMutation } from 'qv-core/graphql/card/generated/mutations'
import { useLoadingModal } from '../../generic/useLoadingModal'

/** Saves a road while showing a loading modal, and closes the form. */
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
