import { getMainNodeClass, getRoadPicture, type NodeLook } from '../../components/quest/road/roadLook'
import { PlusIcon } from '../../dsc/icons'
import { Picture } from '../../dsc/image/Picture'
import type { RainbowRoadState } from './useRainbowRoad'
import { useRoadSearch } from './useRoadSearch'

interface RainbowRoadMainNodeProps extends Pick<RainbowRoadState, 'addNode' | 'aliases'> {
  title?: string | null
  settings?: NodeLook | null
  className?: string | false
  /** Disables the button for a preview. */
  doNothing?: boolean
}

/** The button that adds a stop to a road. */
export function RainbowRoadMainNode({ title, addNode, aliases, settings, className, doNothing = false }: RainbowRoadMainNodeProps) {
  const openSearch = useRoadSearch({ addNode, aliases })
  const picture = getRoadPicture(settings?.icon, title)
  return (
    <div className={getMainNodeClass(settings, className)}>
      <button type="button" className="new-node" aria-label="Add to Rainbow Road" onClick={doNothing ? undefined : openSearch}>
        {picture ? <Picture url={picture} disableLink resolutions={[160, 320, 640]} /> : <PlusIcon size={48} />}
      </button>
    </div>
  )
}
