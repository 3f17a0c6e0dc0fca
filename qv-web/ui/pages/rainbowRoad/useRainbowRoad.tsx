import { useUpdateRainbowRoadMutation } from 'qv-core/graphql/card/generated/mutations'
import { useRainbowRoadByUrlQuery } from 'qv-core/graphql/card/generated/queries'
import type { RainbowRoadNodeInput } from 'qv-core/graphql/generated/schemaTypes'
import { compact } from 'qv-core/utilities/objects'
import { useTranslation } from 'react-i18next'
import { useLoadingModal } from '../../components/generic/useLoadingModal'
import { getRoadStyle } from '../../components/quest/road/roadLook'
import {
  type FoundRecord,
  type NodeAlias,
  type Road,
  searchResultToAlias,
  toRoadNodeInputs,
  withNode,
} from '../../components/quest/road/roadNodes'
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
}

/** A road by its address, and how its nodes are changed; false until it is there. */
export function useRainbowRoad(url: string): RainbowRoadState | false {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.pages.rainbowRoad' })
  const { newModal, closeAllModals } = useModal()
  const showWhile = useLoadingModal()
  const [updateRoad] = useUpdateRainbowRoadMutation()
  const road = useRainbowRoadByUrlQuery({ variables: { url } }).data?.cardByUrl
  if (!road) return false

  const saveNodes = (nodes: RainbowRoadNodeInput[], message: string) =>
    showWhile({
      message,
      failure: t('not_changed', 'The road could not be changed. Please try again.'),
      options: { widen: true, addShadow: true },
      run: () => updateRoad({ variables: { input: { cardID: road._id, nodes } } }),
    })

  return {
    data: road,
    aliases: compact((road.nodes ?? []).map(({ alias }) => alias)),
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
          onSubmit={(node) => saveNodes([{ ...node, alias }, ...toRoadNodeInputs(road.nodes)], t('adding', 'Adding Node to Rainbow Road'))}
        />,
      )
    },
    updateNode: (index, input) => saveNodes(withNode(road.nodes, index, input), t('updating', 'Updating Node')),
    removeNode: (index) => saveNodes(withNode(road.nodes, index), t('removing', 'Removing Node')),
  }
}
