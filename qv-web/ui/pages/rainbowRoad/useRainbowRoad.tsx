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
  searchResultToAlias,
  toRoadNodeInputs,
  withNode,
} from '../../components/quest/road/roadNodes'
import { useRoadUpdate } from '../../components/quest/road/useRoadUpdate'
import { useModal } from '../../dsc/overlay/useModal'
import { getNodeForm } from './RainbowRoadNodeForm'

export interface RainbowRoadState {
  data: Road
  /** What the road leads to already. */
  aliases: NodeAlias[]
  cssVars: ReturnType<typeof getRoadStyle>
  addNode(found: FoundRecord): void
  /** The place of a node is its place in the loaded list. */
  updateNode(index: number, input: RainbowRoadNodeInput): void
  removeNode(index: number): void
  /** Both orders by the names of the stops. */
  orderNodes(before: readonly string[], after: readonly string[]): Promise<unknown>
}

/** A road by its address, and how its nodes are changed; false until it is there. */
export function useRainbowRoad(url: string): RainbowRoadState | false {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.pages.rainbowRoad' })
  const { newModal } = useModal()
  const update = useRoadUpdate()
  const [updateRoad] = useUpdateRainbowRoadMutation()
  const { data } = useRainbowRoadByUrlQuery({ variables: { url } })
  const road = data?.cardByUrl
  if (!road) return false

  const known = road.nodes ?? []
  const names = getStopNames(known)
  const before = toRoadNodeInputs(known)
  const withNodes = (nodes: RainbowRoadNodeInput[]) => ({ input: { cardID: road._id, nodes }, before: { nodes: before } })

  return {
    data: road,
    aliases: compact(known.map(({ alias }) => alias)),
    cssVars: getRoadStyle(road.rainbowRoadSettings, road.title),
    addNode(found) {
      const alias = searchResultToAlias(found)
      if (!alias) return
      const NodeForm = getNodeForm(road)
      newModal(
        <NodeForm
          title={t('settings', 'Settings')}
          buttonText={t('add_to_road', 'Add to Rainbow Road')}
          // It follows the last one, also after the creations.
          node={{ alias, preOrPost: known[0]?.preOrPost }}
          onSubmit={(node) => update(t('adding', 'Adding Node to Rainbow Road'), withNodes([{ ...node, alias }, ...before]))}
        />,
      )
    },
    updateNode: (index, input) => update(t('updating', 'Updating Node'), withNodes(withNode(known, index, input))),
    removeNode: (index) => update(t('removing', 'Removing Node'), withNodes(withNode(known, index))),
    orderNodes(before, after) {
      const toInputs = (order: readonly string[]) => toRoadNodeInputs(compact(order.map((name) => known[names.indexOf(name)])))
      return updateRoad({ variables: { input: { cardID: road._id, nodes: toInputs(after) }, before: { nodes: toInputs(before) } } })
    },
  }
}
