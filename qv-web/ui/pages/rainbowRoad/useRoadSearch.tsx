import { SuggestedSearch } from '../../components/discovery/screens'
import type { SearchResult } from '../../components/quest/road/roadNodes'
import { useModal } from '../../dsc/overlay/useModal'
import type { RainbowRoadState } from './useRainbowRoad'

/** Opens a search for the next stop of a road. */
export function useRoadSearch({ addNode, aliases }: Pick<RainbowRoadState, 'addNode' | 'aliases'>) {
  const { newModal } = useModal()
  return () => {
    const search = newModal(<SuggestedSearch title="Add to Rainbow Road" addResult={add} suggestionsFilter={aliases} />, {
      className: 'no-bottom-padding',
    })
    function add(result: SearchResult) {
      search.closeAll()
      addNode(result)
    }
  }
}
