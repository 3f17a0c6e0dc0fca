import { useUpdateRainbowRoadMutation } from 'qv-core/graphql/card/generated/mutations'
import { useRainbowRoadByUrlQuery } from 'qv-core/graphql/card/generated/queries'
import type { RainbowRoadNodeInput } from 'qv-core/graphql/generated/schemaTypes'
import { compact } from 'qv-core/utilities/objects'
import { useTranslation } from 'react-i18next'
import { getRoadStyle } from '../../components/quest/road/roadLook'
import {
  getStopNames,
  type NodeAlias,
  type Road,
  type SearchResult,
  searchResultToAlias,
  toRoadNodeInputs,
  withNode,
} from '../../components/quest/road/roadNodes'
import { useRoadUpdate } from '../../components/quest/road/useRoadUpdate'
import { useModal } from '../../dsc/overlay/useModal'
import { getNodeForm } from './RainbowRoadNodeForm'

export interface RainbowRoadState {
  data: Road
  /** The records that the road already links to. */
  aliases: NodeAlias[]
  cssVars: ReturnType<typeof getRoadStyle>
  addNode(result: SearchResult): void
  /** `index` is the node's position in the loaded list. */
  updateNode(index: number, input: RainbowRoadNodeInput): void
  removeNode(index: number): void
  /** Both orders are lists of the stops' names. */
  orderNodes(before: readonly string[], after: readonly string[]): Promise<unknown>
}

/** A road by its URL, with functions to change its nodes. False until it has loaded. */
export function useRainbowRoad(url: string): RainbowRoadState | false {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.pages.rainbowRoad' })
  const { newModal } = useModal()
  const update = useRoadUpdate()
  const [updateRoad] = useUpdateRainbowRoadMutation()
  const { data } = useRainbowRoadByUrlQuery({ variables: { url } })
  const road = data?.cardByUrl
  if (!road) return false

  const storedNodes = road.nodes ?? []
  const names = getStopNames(storedNodes)
  const before = toRoadNodeInputs(storedNodes)
  const withNodes = (nodes: RainbowRoadNodeInput[]) => ({ input: { cardID: road._id, nodes }, before: { nodes: before } })

  return {
    data: road,
    aliases: compact(storedNodes.map(({ alias }) => alias)),
    cssVars: getRoadStyle(road.rainbowRoadSettings, road.title),
    addNode(result) {
      const alias = searchResultToAlias(result)
      if (!alias) return
      const NodeForm = getNodeForm(road)
      newModal(
        <NodeForm
          title={t('settings', 'Settings')}
          buttonText={t('add_to_road', 'Add to Rainbow Road')}
          // `storedNodes` begins with the road's last stop. The new stop follows it, so it starts in the same phase: before or after the
          // creations.
          node={{ alias, preOrPost: storedNodes[0]?.preOrPost }}
          onSubmit={(node) => update(t('adding', 'Adding Node to Rainbow Road'), withNodes([{ ...node, alias }, ...before]))}
        />,
      )
    },
    updateNode: (index, input) => update(t('updating', 'Updating Node'), withNodes(withNode(storedNodes, index, input))),
    removeNode: (index) => update(t('removing', 'Removing Node'), withNodes(withNode(storedNodes, index))),
    orderNodes(before, after) {
      const toInputs = (order: readonly string[]) => toRoadNodeInputs(compact(order.map((name) => storedNodes[names.indexOf(name)])))
      return updateRoad({ variables: { input: { cardID: road._id, nodes: toInputs(after) }, before: { nodes: toInputs(before) } } })
    },
  }
}
