import type { RainbowRoadNodeInput } from 'qv-core/graphql/generated/schemaTypes'
import { isCreation } from 'qv-core/rules/creations'
import { resolveAlias } from '../card/alias'
import { findCard } from '../card/card'
import { childrenOf } from '../card/children'
import { ensure } from '../errors'
import { canViewCard, personAccess, type Viewer } from '../permissions'
import { Collection, type Stored } from '../store/collection'
import { type CardRecord, cards, pairId, type UserRecord, users } from '../store/records'
import { creationsOf } from './course'

/** One person's progress on one path. */
export interface QuestRecord extends Stored {
  userId: string
  rainbowRoadId: string
  /** Keys of the completed stops. Their positions may change while people are on the path. */
  done: string[]
  isComplete: boolean
}
export const quests = new Collection<QuestRecord>('quests', { userId: 'userId', isComplete: 'isComplete' })

export const questOn = (viewer: Viewer, road: CardRecord | undefined) =>
  viewer && road ? quests.get(pairId(road._id, viewer._id)) : undefined

export function getOwnQuest(user: UserRecord, id: string): QuestRecord {
  const quest = quests.get(id)
  ensure(quest?.userId === user._id, 'You are not on this quest.')
  return quest
}

/** The user's quest on this path. It is created if they have none yet. */
export function startQuest(user: UserRecord, road: CardRecord | undefined): QuestRecord {
  ensure(road?.type === 'rainbow_road' && canViewCard(user, road), 'This path no longer exists, or you have no access to it.')
  const start = { userId: user._id, rainbowRoadId: road._id, done: [], isComplete: false }
  return questOn(user, road) ?? quests.insert({ _id: pairId(road._id, user._id), ...start })
}

interface Stop extends RainbowRoadNodeInput {
  /** The card's `url` and a count, because a path can lead to the same card several times. */
  key: string
}

/** The first stop comes first. The card stores them in reverse order. */
function stopsOf({ rainbowRoadId }: QuestRecord): Stop[] {
  const counts = new Map<string, number>()
  return (cards.get(rainbowRoadId)?.nodes ?? []).toReversed().map((node) => {
    const url = node.alias?.url ?? ''
    counts.set(url, (counts.get(url) ?? 0) + 1)
    return { ...node, key: `${url} ${counts.get(url)}` }
  })
}

/** The questions of all surveys on the path. */
export const questionsOf = (quest: QuestRecord) => stopsOf(quest).flatMap(({ alias }) => findCard(alias?.url)?.surveyQuestions ?? [])

/** Whether the user can build this creation: its course must exist, have levels and be visible to them. */
function canBeBuilt(user: Viewer, card: CardRecord) {
  const course = findCard(card.creationItems?.courseUrl)
  return isCreation(card) && course !== undefined && Boolean(course.courseItems?.levels?.length) && canViewCard(user, course)
}

/** Whether the user can view what the stop leads to, and can build it if it is a creation. */
function canVisitStop(user: Viewer, { alias }: Stop) {
  const target = alias && resolveAlias(user, alias)
  if (!target) return false
  if ('group' in target) return target.group !== null
  if ('user' in target) return target.user !== undefined && personAccess(user, target.user) !== 'none'
  const card = findCard(alias.url)
  return card !== undefined && canViewCard(user, card) && (card.type !== 'creation' || canBeBuilt(user, card))
}

/** Positions of the completed stops, from the start. A stop that leads to a creation is completed when that is built. */
export function doneNodesOf(quest: QuestRecord, stops = stopsOf(quest)): number[] {
  const built = creationsOf(quest._id).flatMap(({ creation, isComplete }) => (isComplete ? creation.url : []))
  return stops.flatMap(({ key, alias }, index) => (quest.done.includes(key) || built.includes(alias?.url ?? '') ? index : []))
}

/** The position of the next stop: the first one that isn't completed. Stops that were removed or that the user can't view are skipped. */
export function currentNodeOf(quest: QuestRecord, stops = stopsOf(quest)): number {
  const user = users.get(quest.userId)
  const done = doneNodesOf(quest, stops)
  const next = stops.findIndex((stop, index) => !done.includes(index) && canVisitStop(user, stop))
  return next < 0 ? stops.length : next
}

function areCreationsBuilt({ _id, userId, rainbowRoadId }: QuestRecord) {
  const user = users.get(userId)
  const channel = findCard(cards.get(rainbowRoadId)?.rainbowRoadSettings?.questSettings?.creationsChannelUrl)
  const startedCreations = creationsOf(_id)
  const toBuild = channel ? childrenOf(user, channel, { types: ['creation'] }).filter((card) => canBeBuilt(user, card)) : []
  return toBuild.every((card) => startedCreations.some(({ creation, isComplete }) => creation._id === card._id && isComplete))
}

/** Whether all stops are done and all creations are built. A completed quest stays completed when something is added to it. */
export function hasEnded(quest: QuestRecord): boolean {
  if (quest.isComplete) return true
  const stops = stopsOf(quest)
  const hasDoneAnything = (quest.done.length > 0 && stops.length > 0) || creationsOf(quest._id).some(({ isComplete }) => isComplete)
  return hasDoneAnything && currentNodeOf(quest, stops) === stops.length && areCreationsBuilt(quest)
}

export const saveProgress = (quest: QuestRecord, done = quest.done) =>
  quests.update(quest._id, { done, isComplete: hasEnded({ ...quest, done }) })

/**
 * Completes the next stop that leads to `url`. Without `url`, completes the current stop if its position is below `count`. Stops after the
 * creations can only be completed when these are built.
 */
export function completeNode(quest: QuestRecord, url?: string | null, count = Number.POSITIVE_INFINITY): QuestRecord {
  const stops = stopsOf(quest)
  const current = currentNodeOf(quest, stops)
  const stop = url ? stops.find(({ key, alias }) => alias?.url === url && !quest.done.includes(key)) : stops[current]
  const isReached = stop && (url || current < count) && (stop.preOrPost !== 'post' || areCreationsBuilt(quest))
  return isReached ? saveProgress(quest, [...quest.done, stop.key]) : saveProgress(quest)
}

export function completeQuest(quest: QuestRecord): QuestRecord {
  if (quest.isComplete) return quest
  const updated = completeNode(quest)
  ensure(updated.isComplete, 'This quest is not finished yet.')
  return updated
}
