import { useModal } from '../../dsc/overlay/useModal'
import { SearchScreen } from './screens'

export function useSearch() {
  const { newModal } = useModal()
  return { showSearch: () => newModal(<SearchScreen />) }
}
