import { getNodeOffset, type Quest } from './questState'

/** How many stops are done with the one that leads to `url`, or with the open one; nothing when that lies behind, or on no stop. */
export function getNextNode(quest: Pick<Quest, 'currentNode' | 'rainbowRoad'>, url?: string) {
  const done = quest.currentNode ?? 0
  const length = quest.rainbowRoad?.nodes?.length ?? 0
  const isOpen = !url || quest.rainbowRoad?.nodes?.[length - 1 - done]?.alias?.url === url
  const position = isOpen ? done : getNodeOffset(url, quest)
  return position >= done && position < length ? position + 1 : undefined
}
