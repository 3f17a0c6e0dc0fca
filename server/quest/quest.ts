import type { RainbowRoadNodeInput } from 'qv-core/graphql/generated/schemaTypes'
import { isCreation } from 'qv-core/rules/creations'
import { resolveAlias } from '../card/alias'
import { findCard } from '../card/card'
import { childrenOf } from '../card/children'
import { type CardRecord, cards, pair, type UserRecord, users } from '../records'
import { demand } from '../refusal'
import { personSight, seesCard, type Viewer } from '../rights'
import { Collection, type Stored } from '../store/collection'
import { creationsOf } from './course'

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

/** Whether the person can build this now. Nobody has to build what has lost its course, or whose course is closed to him. */
function canBeBuilt(user: Viewer, card: CardRecord) {
  const course = findCard(card.creationItems?.courseUrl)
  return isCreation(card) && course !== undefined && seesCard(user, course)
}

/** Whether the stop leads somewhere that is open to the person. */
function isOpen(user: Viewer, { alias }: Stop) {
  const target = alias && resolveAlias(user, alias)
  if (!target) return false
  if ('group' in target) return target.group !== null
  if ('user' in target) return target.user !== undefined && personSight(user, target.user) !== 'nothing'
  const card = findCard(alias.url)
  return card !== undefined && seesCard(user, card) && (card.type !== 'creation' || canBeBuilt(user, card))
}

/** How many stops lie behind the person. One that is gone or closed to him, or leads to something that is built, holds nobody up. */
export function currentNodeOf(quest: QuestRecord, stops = stopsOf(quest)): number {
  const user = users.get(quest.userId)
  const farthest = stops.findLastIndex(({ key }) => quest.done.includes(key)) + 1
  const built = creationsOf(quest._id).flatMap(({ creation, isComplete }) => (isComplete ? creation.url : []))
  const next = stops.findIndex((stop, index) => index >= farthest && isOpen(user, stop) && !built.includes(stop.alias?.url ?? ''))
  return next < 0 ? stops.length : next
}

/** Whether everything is built that this quest has to offer. */
function isBuilt({ _id, userId, rainbowRoadId }: QuestRecord) {
  const user = users.get(userId)
  const channel = findCard(cards.get(rainbowRoadId)?.rainbowRoadSettings?.questSettings?.creationsChannelUrl)
  const begun = creationsOf(_id)
  const wanted = channel ? childrenOf(user, channel, { types: ['creation'] }).filter((card) => canBeBuilt(user, card)) : []
  return wanted.every((card) => begun.some(({ creation, isComplete }) => creation._id === card._id && isComplete))
}

/** A quest ends when its stops are done and its creations are built. What is added to it later doesn't take that back. */
export function hasEnded(quest: QuestRecord): boolean {
  if (quest.isComplete) return true
  const stops = stopsOf(quest)
  const hasDoneAnything = (quest.done.length > 0 && stops.length > 0) || creationsOf(quest._id).some(({ isComplete }) => isComplete)
  return hasDoneAnything && currentNodeOf(quest, stops) === stops.length && isBuilt(quest)
}

/** A quest goes forward only, and step by step. What follows the creations waits until they are built. */
export function reachNode(quest: QuestRecord, node: number): QuestRecord {
  const stops = stopsOf(quest)
  const now = currentNodeOf(quest, stops)
  const reachable = stops[now]?.preOrPost === 'post' && !isBuilt(quest) ? now : now + 1
  const passed = stops.slice(0, Math.min(node, reachable)).map(({ key }) => key)
  const done = [...new Set([...quest.done, ...passed])]
  return quests.update(quest._id, { done, isComplete: hasEnded({ ...quest, done }) })
}

export function completeQuest(quest: QuestRecord): QuestRecord {
  if (quest.isComplete) return quest
  const reached = reachNode(quest, Number.POSITIVE_INFINITY)
  demand(reached.isComplete, 'This quest has not come to its end yet.')
  return reached
}
