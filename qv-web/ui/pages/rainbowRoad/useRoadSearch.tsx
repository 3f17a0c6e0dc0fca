import { SuggestedSearch } from '../../components/discovery/screens'
import { useModal } from '../../dsc/overlay/useModal'
import type { RainbowRoadState } from './useRainbowRoad'

/** Opens the search for what a road may lead to next. */
export function useRoadSearch({ addNode, aliases }: Pick<RainbowRoadState, 'addNode' | 'aliases'>) {
  const { newModal } = useModal()
  return () =>
    newModal(<SuggestedSearch title="Add to Rainbow Road" addResult={addNode} suggestionsFilter={aliases} />, {
      className: 'no-bottom-padding',
    })
}
