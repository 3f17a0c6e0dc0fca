import { getNodeOffset, getPostNodeOffset, type Quest } from './questState'

type Walked = Pick<Quest, 'currentNode' | 'rainbowRoad'>

const lengthOf = ({ rainbowRoad }: Walked) => rainbowRoad?.nodes?.length ?? 0

/** How many stops are done with the one that leads to `url`, or with the open one. */
export function getNextNode(quest: Walked, url?: string) {
  const done = quest.currentNode ?? 0
  const length = lengthOf(quest)
  const isOpen = !url || quest.rainbowRoad?.nodes?.[length - 1 - done]?.alias?.url === url
  const position = isOpen ? done : getNodeOffset(url, quest)
  const node = position + 1
  const isOnRoad = position >= 0 && position < length
  return { node, isAhead: isOnRoad && node > done, isLast: isOnRoad && Math.max(node, done) === length }
}

/** How many stops count as done after a course, when that is more than before. */
export function getPreNodesEnd(quest: Walked | null | undefined) {
  if (!quest) return undefined
  const end = getPostNodeOffset(quest) - 2
  return end > (quest.currentNode ?? 0) ? end : undefined
}
