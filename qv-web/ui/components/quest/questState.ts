import { SkillResource } from 'qv-core/graphql/generated/schemaTypes'
import type { QuestFragment } from 'qv-core/graphql/quest/generated/fragments'
import { isCreation } from 'qv-core/rules/creations'
import { getDefaultThumbImage } from '../../dsc/image/defaultImages'
import { getRoadStyle } from './road/roadLook'
import { getNodeCard, isInaccessible, type Road, type RoadNode } from './road/roadNodes'

export type Quest = QuestFragment
export type CreationState = NonNullable<Quest['creationsState']>[number]
type CreationsChannel = NonNullable<NonNullable<NonNullable<Road['rainbowRoadSettings']>['questSettings']>['creationsChannel']>
export type QuestCreation = NonNullable<CreationsChannel['children']>[number]

/** What the page of a quest shows. */
export interface QuestState {
  questId: string
  rr: Road
  isComplete: boolean
  /** The creations of this quest, in the order of their channel. */
  creations: QuestCreation[]
  creationsState: CreationState[]
  accruedResources: Quest['accruedResources']
  /** The stops reached so far. The newest comes first, because the road leads upwards. */
  nodes: RoadNode[]
  cssVars: ReturnType<typeof getRoadStyle>
  nextStep: NextStep
}

/** The URL of the next stop or of an unfinished creation, "build" for a new creation, or null if nothing is left. */
export type NextStep = { url: string } | 'build' | null

/** Whether every stop with this URL is done. The last stop comes first in `nodes`. */
export function isNodeDone(url: string, { rainbowRoad, doneNodes }: Pick<Quest, 'rainbowRoad' | 'doneNodes'>) {
  const nodes = rainbowRoad?.nodes ?? []
  return nodes.every(({ alias }, index) => alias?.url !== url || doneNodes?.includes(nodes.length - 1 - index))
}

/** A creation that was started, as a stop of the road. */
function toCreationNode({ creation }: CreationState, settings: Road['rainbowRoadSettings']): RoadNode[] {
  if (!creation || !isCreation(creation)) return []
  const { title, type, url } = creation
  const { icon, backgroundImage, showMetaInformation } = settings?.questSettings?.creationNodeSettings ?? {}
  const alias = { __typename: 'AliasItem', title, type, url, item: creation } as RoadNode['alias']
  return [{ __typename: 'RainbowRoadNode', title, icon, backgroundImage, showMetaInformation, preOrPost: undefined, alias }]
}

export function buildQuestState(quest: Quest): QuestState | false {
  const { _id: questId, rainbowRoad: rr, isComplete, accruedResources } = quest
  if (!rr) return false
  const { rainbowRoadSettings: settings, title } = rr
  const currentNode = quest.currentNode ?? 0
  const creationsState = quest.creationsState ?? []
  // Only creations that the user can build are required: their course has levels, and the user may open it.
  const creations = (settings?.questSettings?.creationsChannel?.children ?? []).filter(
    (card) => isCreation(card) && card.creationItems?.course?.courseItems?.levels?.length,
  )
  const isBuilt = creations.every(({ _id }) => creationsState.some(({ creation, isComplete }) => creation?._id === _id && isComplete))

  const nodes = rr.nodes ?? []
  // Completed stops remain visible when another stop was added before them.
  const farthest = Math.max(currentNode, ...(quest.doneNodes ?? []).map((index) => index + 1))
  const reached = nodes.slice(Math.max(0, nodes.length - farthest - 1)).filter((node) => !isInaccessible(getNodeCard(node)))
  const post = isBuilt ? reached.filter(({ preOrPost }) => preOrPost === 'post') : []
  const pre = reached.filter(({ preOrPost }) => preOrPost !== 'post')
  const started = creationsState.flatMap((state) => toCreationNode(state, settings)).reverse()

  return {
    questId,
    rr,
    creations,
    creationsState,
    accruedResources,
    isComplete: Boolean(isComplete),
    nodes: [...post, ...started, ...pre],
    cssVars: getRoadStyle(settings, title),
    nextStep: isComplete ? null : getNextStep(nodes.at(-1 - currentNode), isBuilt, creationsState),
  }
}

function getNextStep(currentStop: RoadNode | undefined, isBuilt: boolean, creationsState: CreationState[]): NextStep {
  if (currentStop && (isBuilt || currentStop.preOrPost !== 'post')) return { url: currentStop.alias?.url ?? '' }
  if (isBuilt) return null
  const started = creationsState.findLast(({ isComplete }) => !isComplete)?.creation?.url
  return started ? { url: started } : 'build'
}

export const isSkillResource = (value: unknown): value is SkillResource => Object.values<unknown>(SkillResource).includes(value)

/** How much of each resource was earned, in display order. */
export function sumAccruedResources(earned: Quest['accruedResources']): Record<SkillResource, number> {
  const { books, crayons, flowers, hearts, wood } = earned ?? {}
  return { Books: books ?? 0, Crayons: crayons ?? 0, Flowers: flowers ?? 0, Hearts: hearts ?? 0, Wood: wood ?? 0 }
}

interface CreationPictures {
  title?: string | null
  media?: { icon?: string | null } | null
  creationItems?: { levels?: readonly { image?: string | null }[] | null } | null
}

/**
 * The current picture of a creation. At level 3, two levels are done and the second one's picture is shown. Falls back to a default
 * picture.
 */
export function getCreationImage(
  creation: CreationPictures | null | undefined,
  state: Pick<CreationState, 'level' | 'isComplete'> | null | undefined,
  atLevel?: string,
): string {
  if (!creation) return ''
  const levels = creation.creationItems?.levels ?? []
  const level = Number(atLevel ?? state?.level ?? 0)
  const picture = state?.isComplete ? levels.at(-1)?.image : level < 2 ? creation.media?.icon : levels[level - 2]?.image
  return picture || getDefaultThumbImage(creation.title)
}

export const getCreationStateImage = (state: CreationState, atLevel?: string) => getCreationImage(state.creation, state, atLevel)

/** The number of levels of a creation. Assumes 3 if they weren't loaded. */
export const countCreationLevels = (creation: CreationPictures | null | undefined) => creation?.creationItems?.levels?.length ?? 3
