import type { RainbowRoadNodeInput } from 'qv-core/graphql/generated/schemaTypes'
import { isCreation } from 'qv-core/rules/creations'
import { resolveAlias } from '../card/alias'
import { cardFor, findCard } from '../card/card'
import { childrenOf } from '../card/children'
import { type CardRecord, cards, pair, type UserRecord, users } from '../records'
import { demand } from '../refusal'
import { seesCard, type Viewer } from '../rights'
import { Collection, type Stored } from '../store/collection'
import { coursesOf, creationsOf } from './course'

/** One person's way along one road. */
export interface QuestRecord extends Stored {
  userId: string
  rainbowRoadId: string
  /** The stops that are done, by name: the road may change while people walk on it. */
  done: string[]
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
  const start = { userId: user._id, rainbowRoadId: road._id, done: [], isComplete: false }
  return questOn(user, road) ?? quests.insert({ _id: pair(road._id, user._id), ...start })
}

interface Stop extends RainbowRoadNodeInput {
  /** Its address, and which time the road comes there. */
  key: string
}

/** The stops of the quest's road, from its start. */
function stopsOf({ rainbowRoadId }: QuestRecord): Stop[] {
  const times = new Map<string, number>()
  return (cards.get(rainbowRoadId)?.nodes ?? []).toReversed().map((node) => {
    const url = node.alias?.url ?? ''
    times.set(url, (times.get(url) ?? 0) + 1)
    return { ...node, key: `${url} ${times.get(url)}` }
  })
}

/** Whether the stop still leads somewhere that this person may see. */
function isThere(user: UserRecord | undefined, { alias }: Stop) {
  const target = alias && resolveAlias(user, alias)
  return Boolean(target && ('item' in target ? target.item : 'group' in target ? target.group : 'user' in target ? target.user : target))
}

/** How many stops lie behind the person. One that leads nowhere any more, or to something that is built, holds nobody up. */
export function currentNodeOf(quest: QuestRecord, stops = stopsOf(quest)): number {
  const user = users.get(quest.userId)
  const farthest = stops.findLastIndex(({ key }) => quest.done.includes(key)) + 1
  const built = creationsOf(quest._id).flatMap(({ creation, isComplete }) => (isComplete ? creation.url : []))
  const isOpen = (stop: Stop) => isThere(user, stop) && !built.includes(stop.alias?.url ?? '')
  const open = stops.findIndex((stop, index) => index >= farthest && isOpen(stop))
  return open < 0 ? stops.length : open
}

/** Whether everything is built that this quest has to offer. Nobody has to build what has lost its course. */
function isBuilt({ _id, userId, rainbowRoadId }: QuestRecord) {
  const user = users.get(userId)
  const canBeBuilt = (card: CardRecord) => isCreation(card) && cardFor(user, findCard(card.creationItems?.courseUrl))
  const channel = findCard(cards.get(rainbowRoadId)?.rainbowRoadSettings?.questSettings?.creationsChannelUrl)
  const begun = creationsOf(_id)
  const wanted = channel ? childrenOf(user, channel, { types: ['creation'] }).filter(canBeBuilt) : []
  return wanted.every((card) => begun.some(({ creation, isComplete }) => creation._id === card._id && isComplete))
}

/** How far somebody may come now: one stop on, and after a finished course up to the stops that follow the creations. */
function reachable(quest: QuestRecord, stops: Stop[], now: number) {
  const firstAfter = stops.findIndex(({ preOrPost }) => preOrPost === 'post')
  const isOpen = firstAfter < 0 || now < firstAfter || isBuilt(quest)
  const hasCourse = coursesOf(quest._id).some(({ isCompleted }) => isCompleted)
  return Math.max(isOpen ? now + 1 : now, hasCourse ? (firstAfter < 0 ? stops.length - 2 : firstAfter) : 0)
}

/** A quest goes forward only, and step by step. It is complete at the end of its road. */
export function reachNode(quest: QuestRecord, node: number): QuestRecord {
  const stops = stopsOf(quest)
  const now = currentNodeOf(quest, stops)
  const done = stops.slice(0, Math.min(node, reachable(quest, stops, now))).map(({ key }) => key)
  const reached = quests.update(quest._id, { done: [...new Set([...quest.done, ...done])] })
  const isAtEnd = stops.length > 0 && currentNodeOf(reached, stops) === stops.length
  return isAtEnd ? quests.update(quest._id, { isComplete: true }) : reached
}

export function completeQuest(quest: QuestRecord): QuestRecord {
  if (quest.isComplete) return quest
  const reached = reachNode(quest, Number.POSITIVE_INFINITY)
  demand(reached.isComplete, 'This quest has not come to its end yet.')
  return reached
}
