import { useUpdateRainbowRoadMutation } from 'qv-core/graphql/card/generated/mutations'
import { useRainbowRoadByUrlQuery } from 'qv-core/graphql/card/generated/queries'
import type { RainbowRoadNodeInput } from 'qv-core/graphql/generated/schemaTypes'
import { compact } from 'qv-core/utilities/objects'
import { useTranslation } from 'react-i18next'
import { getRoadStyle } from '../../components/quest/road/roadLook'
import {
  type FoundRecord,
  getStopNames,
  type NodeAlias,
  type Road,
  type RoadNode,
  searchResultToAlias,
  toRoadNodeInputs,
  withNode,
} from '../../components/quest/road/roadNodes'
import { useRoadUpdate } from '../../components/quest/road/useRoadUpdate'
import { moveItem } from '../../dsc/drag/moveItem'
import { useModal } from '../../dsc/overlay/useModal'
import { RainbowRoadNodeForm } from './RainbowRoadNodeForm'

export interface RainbowRoadState {
  data: Road
  /** What the road leads to already. */
  aliases: NodeAlias[]
  cssVars: ReturnType<typeof getRoadStyle>
  addNode(found: FoundRecord): void
  /** The place of a node is its place in the loaded list. */
  updateNode(index: number, input: RainbowRoadNodeInput): void
  removeNode(index: number): void
  /** Takes a stop to the place of another, both by their names. */
  moveNode(moved: string, place: string): Promise<unknown>
}

/** A road by its address, and how its nodes are changed; false until it is there. */
export function useRainbowRoad(url: string): RainbowRoadState | false {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.pages.rainbowRoad' })
  const { newModal, closeAllModals } = useModal()
  const update = useRoadUpdate()
  const [updateRoad] = useUpdateRainbowRoadMutation()
  const { data, refetch } = useRainbowRoadByUrlQuery({ variables: { url } })
  const road = data?.cardByUrl
  if (!road) return false

  const known = road.nodes ?? []
  /** The list is sent whole, so it is made from the road as it is now: others may have changed it. */
  async function change(make: (nodes: readonly RoadNode[], placeOf: (name: string) => number) => RainbowRoadNodeInput[]) {
    const nodes = (await refetch()).data?.cardByUrl?.nodes ?? []
    const names = getStopNames(nodes)
    function placeOf(name: string) {
      const place = names.indexOf(name)
      if (place < 0) throw new Error('Somebody has taken this stop off the road.')
      return place
    }
    return { cardID: road!._id, nodes: make(nodes, placeOf) }
  }
  const replace = (index: number, message: string, input?: RainbowRoadNodeInput) =>
    update(message, () => change((nodes, placeOf) => withNode(nodes, placeOf(getStopNames(known)[index]!), input)))

  return {
    data: road,
    aliases: compact(known.map(({ alias }) => alias)),
    cssVars: getRoadStyle(road.rainbowRoadSettings, road.title),
    addNode(found) {
      const alias = searchResultToAlias(found)
      if (!alias) return
      closeAllModals()
      newModal(
        <RainbowRoadNodeForm
          title={t('settings', 'Settings')}
          buttonText={t('add_to_road', 'Add to Rainbow Road')}
          node={{ alias }}
          onSubmit={(node) =>
            update(t('adding', 'Adding Node to Rainbow Road'), () => change((nodes) => [{ ...node, alias }, ...toRoadNodeInputs(nodes)]))
          }
        />,
      )
    },
    updateNode: (index, input) => replace(index, t('updating', 'Updating Node'), input),
    removeNode: (index) => replace(index, t('removing', 'Removing Node')),
    async moveNode(moved, place) {
      const input = await change((nodes, placeOf) => toRoadNodeInputs(moveItem(nodes, nodes[placeOf(moved)]!, nodes[placeOf(place)]!)))
      return updateRoad({ variables: { input } })
    },
  }
}
