import { type CardRecord, cards, pair, type UserRecord } from '../records'
import { demand } from '../refusal'
import { seesCard, type Viewer } from '../rights'
import { Collection, type Stored } from '../store/collection'

/** One person's way along one road. */
export interface QuestRecord extends Stored {
  userId: string
  rainbowRoadId: string
  /** How many nodes of the road are done. */
  currentNode: number
  isComplete: boolean
}
export const quests = new Collection<QuestRecord>('quests', { userId: 'userId', isComplete: 'isComplete' })

export const questOn = (viewer: Viewer, road: CardRecord | undefined) =>
  viewer && road ? quests.get(pair(road._id, viewer._id)) : undefined

export function ownQuest(user: UserRecord, id: string): QuestRecord {
  const quest = quests.get(id)
  demand(quest?.userId === user._id, 'You are not on this quest.')
  return quest
}

/** The quest that the person is on, or a new one at the start of the road. */
export function startQuest(user: UserRecord, road: CardRecord | undefined): QuestRecord {
  demand(road?.type === 'rainbow_road' && seesCard(user, road), 'This path is gone, or not open to you.')
  const start = { userId: user._id, rainbowRoadId: road._id, currentNode: 0, isComplete: false }
  return questOn(user, road) ?? quests.insert({ _id: pair(road._id, user._id), ...start })
}

const lengthOf = ({ rainbowRoadId }: QuestRecord) => cards.get(rainbowRoadId)?.nodes?.length ?? 0

/** A quest goes forward only, and not beyond its road. */
export const reachNode = (quest: QuestRecord, node: number) =>
  quests.update(quest._id, { currentNode: Math.max(quest.currentNode, Math.min(node, lengthOf(quest))) })

/** The last node and the end of the quest are reported together, in whatever order they come. */
export function completeQuest(quest: QuestRecord): QuestRecord {
  if (quest.isComplete) return quest
  const length = lengthOf(quest)
  demand(length > 0 && quest.currentNode >= length - 1, 'This quest has not come to its end yet.')
  return quests.update(quest._id, { currentNode: length, isComplete: true })
}
