import type { CourseLevel, ResourceCount, SkillResource, UserCourseProgress } from 'qv-core/graphql/generated/schemaTypes'
import { findCard } from '../card/card'
import { type CardRecord, cards, type UserRecord } from '../records'
import { demand } from '../refusal'
import { seesCard } from '../rights'
import { Collection, type Stored } from '../store/collection'
import { moment } from '../store/moment'

/** One person's progress through a course, for itself or within a quest and for something that he makes there. */
export interface UserCourseRecord extends Stored {
  userId: string
  courseId: string
  questId: string | null
  creationId: string | null
  started: string
  /** The level in progress, from 1, and how many of its steps are done. */
  currentState: { level: number; step: number }
  /** What was done, and what it earned then. */
  rawProgress: (UserCourseProgress & { resource?: SkillResource | null })[]
  isCompleted: boolean
}
export const userCourses = new Collection<UserCourseRecord>('userCourses', { questId: 'questId', started: 'started' }, [
  ['questId', 'started'],
])

export interface CoursePlace {
  courseId: string
  questId?: string | null
  creationId?: string | null
}

const idOf = (user: UserRecord, { courseId, questId, creationId }: CoursePlace) => [courseId, user._id, questId, creationId].join(':')

export const courseAt = (user: UserRecord, place: CoursePlace) => userCourses.get(idOf(user, place))

export function ownCourse(user: UserRecord, id: string): UserCourseRecord {
  const course = userCourses.get(id)
  demand(course?.userId === user._id, 'Please start the course first.')
  return course
}

const sees = (user: UserRecord, id: string, type: string) => {
  const card = cards.get(id)
  return card?.type === type && seesCard(user, card)
}

export function startCourse(user: UserRecord, place: CoursePlace): UserCourseRecord {
  const known = courseAt(user, place)
  if (known) return known
  const { courseId, questId, creationId } = place
  demand(sees(user, courseId, 'course'), 'This course is gone, or not open to you.')
  demand(!creationId || sees(user, creationId, 'creation'), 'This creation is gone, or not open to you.')
  return userCourses.insert({
    _id: idOf(user, place),
    userId: user._id,
    courseId,
    questId: questId || null,
    creationId: creationId || null,
    started: moment(),
    currentState: { level: 1, step: 0 },
    rawProgress: [],
    isCompleted: false,
  })
}

const levelsOf = ({ courseId }: UserCourseRecord): CourseLevel[] => cards.get(courseId)?.courseItems?.levels ?? []

/** `level` and `step` count from 0. A step counts in the level in progress only, and never takes another back. */
export function completeStep(course: UserCourseRecord, level: number, step: number): UserCourseRecord {
  const { currentState: now, rawProgress } = course
  const length = levelsOf(course)[level]?.steps?.length ?? 0
  if (level + 1 !== now.level || step + 1 <= now.step || step >= length) return course
  return userCourses.update(course._id, {
    currentState: { ...now, step: step + 1 },
    rawProgress: [...rawProgress, { userCourseId: course._id, type: 'step_complete', level: now.level, step: step + 1 }],
  })
}

/** `level` counts from 1. One that was finished before is not finished again. */
export function completeLevel(course: UserCourseRecord, level: number): UserCourseRecord {
  const { currentState: now, rawProgress } = course
  if (level < now.level) return course
  const finished = levelsOf(course)[level - 1]
  demand(level === now.level && finished, 'Please finish the levels before this one first.')
  const progress = { userCourseId: course._id, type: 'level_complete', level, step: now.step, resource: finished.resource } as const
  return userCourses.update(course._id, { currentState: { level: level + 1, step: 0 }, rawProgress: [...rawProgress, progress] })
}

export function completeCourse(course: UserCourseRecord): UserCourseRecord {
  demand(course.isCompleted || course.currentState.level > levelsOf(course).length, 'This course has not come to its end yet.')
  return userCourses.update(course._id, { isCompleted: true })
}

// What the courses of a quest add up to

export const coursesOf = (questId: string) => userCourses.list({ questId }, { order: 'started' })

interface Begun {
  creation: CardRecord
  /** The level in progress, from 1. */
  level: number
  isComplete: boolean
}

/** What the person makes on his quest, and how far each thing has come: with the course that it has now, unless it was built with another. */
export function creationsOf(questId: string): Begun[] {
  const taken = coursesOf(questId)
  return cards.getAll([...new Set(taken.map(({ creationId }) => creationId))]).map((creation) => {
    const { courseUrl, levels } = creation.creationItems ?? {}
    const present = findCard(courseUrl)?._id
    const courses = taken.filter(({ creationId }) => creationId === creation._id)
    const isPresent = ({ courseId }: UserCourseRecord) => !present || courseId === present
    const isBuiltWith = (course: UserCourseRecord) =>
      course.isCompleted || (isPresent(course) && course.currentState.level > (levels?.length ?? 0))
    const built = courses.find(isBuiltWith)
    return { creation, level: (built ?? courses.find(isPresent))?.currentState.level ?? 1, isComplete: built !== undefined }
  })
}

/** What one finished level earns. */
const REWARD = 3

export function resourcesOf(questId: string): ResourceCount {
  const earned = coursesOf(questId).flatMap(({ rawProgress }) => rawProgress.flatMap(({ resource }) => resource ?? []))
  const count = (resource: SkillResource) => REWARD * earned.filter((each) => each === resource).length
  return { wood: count('Wood'), books: count('Books'), flowers: count('Flowers'), hearts: count('Hearts'), crayons: count('Crayons') }
}
