import type { CourseLevel, ResourceCount, SkillResource, SurveyPhase, UserCourseProgress } from 'qv-core/graphql/generated/schemaTypes'
import { findCard } from '../card/card'
import { ensure } from '../errors'
import { canViewCard } from '../permissions'
import { Collection, type Stored } from '../store/collection'
import { type CardRecord, cards, type UserRecord } from '../store/records'
import { timestamp } from '../store/timestamp'

/** A person's progress in a course. Within a quest, the course may teach how to build one of its creations. */
export interface UserCourseRecord extends Stored {
  userId: string
  courseId: string
  questId: string | null
  creationId: string | null
  started: string
  /** The completed levels and steps, with their rewards. `done` is the id of the level or step, because authors may edit the course. */
  rawProgress: (UserCourseProgress & { done: string; resource?: SkillResource | null })[]
  isCompleted: boolean
}
export const userCourses = new Collection<UserCourseRecord>('userCourses', { questId: 'questId', started: 'started' }, [
  ['questId', 'started'],
])

/** Identifies a person's progress: the same course can be taken once for each creation on each quest. */
export interface CourseKey {
  courseId: string
  questId?: string | null
  creationId?: string | null
}

const idOf = (user: UserRecord, { courseId, questId, creationId }: CourseKey) => [courseId, user._id, questId, creationId].join(':')

export const courseAt = (user: UserRecord, key: CourseKey) => userCourses.get(idOf(user, key))

export function getOwnCourse(user: UserRecord, id: string): UserCourseRecord {
  const course = userCourses.get(id)
  ensure(course?.userId === user._id, 'Please start the course first.')
  return course
}

const canViewOfType = (user: UserRecord, id: string, type: string) => {
  const card = cards.get(id)
  return card?.type === type && canViewCard(user, card)
}

export function startCourse(user: UserRecord, key: CourseKey): UserCourseRecord {
  const existing = courseAt(user, key)
  if (existing) return existing
  const { courseId, questId, creationId } = key
  ensure(canViewOfType(user, courseId, 'course'), 'This course no longer exists, or you have no access to it.')
  ensure(!creationId || canViewOfType(user, creationId, 'creation'), 'This creation no longer exists, or you have no access to it.')
  return userCourses.insert({
    _id: idOf(user, key),
    userId: user._id,
    courseId,
    questId: questId || null,
    creationId: creationId || null,
    started: timestamp(),
    rawProgress: [],
    isCompleted: false,
  })
}

const levelsOf = ({ courseId }: UserCourseRecord): CourseLevel[] => cards.get(courseId)?.courseItems?.levels ?? []

/** The survey questions before or after the levels. */
export const surveyQuestionsOf = (course: UserCourseRecord, position: SurveyPhase) =>
  levelsOf(course).flatMap(({ preSurvey, postSurvey }) => (position === 'pre' ? preSurvey : postSurvey) ?? [])

const isDone = ({ rawProgress }: UserCourseRecord, { _id }: { _id: string }) => rawProgress.some(({ done }) => done === _id)

/** The number of parts before the first one that isn't completed. */
function countDone(course: UserCourseRecord, parts: readonly { _id: string }[]) {
  const firstOpen = parts.findIndex((part) => !isDone(course, part))
  return firstOpen < 0 ? parts.length : firstOpen
}

/** The current level, counted from 1, and how many of its steps are done. */
export function stateOf(course: UserCourseRecord) {
  const levels = levelsOf(course)
  const level = countDone(course, levels)
  return { level: level + 1, step: countDone(course, levels[level]?.steps ?? []) }
}

const hasFinishedLevels = (course: UserCourseRecord) => stateOf(course).level > levelsOf(course).length

type Progress = UserCourseRecord['rawProgress'][number]

function addProgress(course: UserCourseRecord, more: Omit<Progress, 'userCourseId'>[]) {
  const progress = more.map((each) => ({ userCourseId: course._id, ...each }))
  return userCourses.update(course._id, { rawProgress: [...course.rawProgress, ...progress] })
}

const REMOVED = 'This is no longer part of the course.'

interface StepPosition {
  /** `level` and `step` count from 0. Without `stepId`, all earlier steps of the level are completed too. */
  level?: number | null
  step: number
  stepId?: string | null
}

/** Completes steps of the current level. Steps of other levels are ignored. */
export function completeStep(course: UserCourseRecord, { level, step, stepId }: StepPosition): UserCourseRecord {
  const levels = levelsOf(course)
  const currentLevel = stateOf(course).level
  const targetLevel = stepId ? levels.find(({ steps }) => steps?.some(({ _id }) => _id === stepId)) : levels[level ?? currentLevel - 1]
  ensure(targetLevel, REMOVED)
  if (targetLevel !== levels[currentLevel - 1]) return course
  const done = (targetLevel.steps ?? []).flatMap((each, index) =>
    (stepId ? each._id === stepId : index <= step) && !isDone(course, each)
      ? { type: 'step_complete' as const, level: currentLevel, step: index + 1, done: each._id }
      : [],
  )
  return addProgress(course, done)
}

/** Completes a level, given by its id or else by its number, counted from 1. Completing it again changes nothing. */
export function completeLevel(course: UserCourseRecord, number: number, id?: string | null): UserCourseRecord {
  const levels = levelsOf(course)
  const level = id ? levels.find(({ _id }) => _id === id) : levels[number - 1]
  ensure(level, REMOVED)
  if (isDone(course, level)) return course
  const currentState = stateOf(course)
  ensure(level === levels[currentState.level - 1], 'Please finish the levels before this one first.')
  const updated = addProgress(course, [{ type: 'level_complete', ...currentState, done: level._id, resource: level.resource }])
  return hasFinishedLevels(updated) ? completeCourse(updated) : updated
}

export function completeCourse(course: UserCourseRecord): UserCourseRecord {
  ensure(course.isCompleted || hasFinishedLevels(course), 'This course is not finished yet.')
  return userCourses.update(course._id, { isCompleted: true })
}

// Totals over all courses of a quest

export const coursesOf = (questId: string) => userCourses.list({ questId }, { order: 'started' })

interface CreationProgress {
  creation: CardRecord
  /** The current level, counted from 1. */
  level: number
  isComplete: boolean
}

const countLevels = ({ rawProgress }: UserCourseRecord) => rawProgress.filter(({ type }) => type === 'level_complete').length

/**
 * The creations that the person has started on a quest, with their progress. A creation that was finished with an earlier course stays
 * finished. Levels that were removed from a course aren't needed.
 */
export function creationsOf(questId: string): CreationProgress[] {
  const courses = coursesOf(questId)
  return cards.getAll([...new Set(courses.map(({ creationId }) => creationId))]).map((creation) => {
    const { courseUrl, levels } = creation.creationItems ?? {}
    const currentCourseId = findCard(courseUrl)?._id
    const ofCreation = courses.filter(({ creationId }) => creationId === creation._id)
    const isCurrentCourse = ({ courseId }: UserCourseRecord) => !currentCourseId || courseId === currentCourseId
    const levelCount = levels?.length ?? 0
    const isBuiltWith = (course: UserCourseRecord) => {
      const done = countLevels(course)
      return course.isCompleted || (isCurrentCourse(course) && done > 0 && (done >= levelCount || hasFinishedLevels(course)))
    }
    const built = ofCreation.find(isBuiltWith)
    const current = built ?? ofCreation.find(isCurrentCourse)
    const done = current ? countLevels(current) : 0
    return { creation, level: (built ? Math.max(done, levelCount) : done) + 1, isComplete: built !== undefined }
  })
}

/** A completed level earns this many units of its resource, such as wood. */
const REWARD = 3

export function resourcesOf(questId: string): ResourceCount {
  const earned = coursesOf(questId).flatMap(({ rawProgress }) => rawProgress.flatMap(({ resource }) => resource ?? []))
  const count = (resource: SkillResource) => REWARD * earned.filter((each) => each === resource).length
  return { wood: count('Wood'), books: count('Books'), flowers: count('Flowers'), hearts: count('Hearts'), crayons: count('Crayons') }
}
